# Shared by ./play, ./check and ./bench, which set $top to the clone's top folder.

packages="g++ cmake ninja-build ccache mold pkg-config
	libsdl2-dev libsdl2-ttf-dev libfribidi-dev libgles-dev libegl1 libgles2 libgl1-mesa-dri
	libstb-dev nlohmann-json3-dev doctest-dev librsvg2-dev libzstd-dev
	libcurl4-openssl-dev ca-certificates
	fonts-dejavu-core fonts-wqy-microhei fonts-motoya-l-maruberi"

missing_packages() {
	local package
	local installed=" $(dpkg-query -W -f '${db:Status-Status}:${Package} ' 2>/dev/null)"
	for package in $packages; do
		[[ $installed == *" installed:$package "* ]] || echo "$package"
	done
}

install_packages() {
	if ! command -v apt-get >/dev/null; then
		command -v cmake >/dev/null && command -v ninja >/dev/null &&
			pkg-config --exists sdl2 SDL2_ttf fribidi glesv2 stb librsvg-2.0 libzstd libcurl && return
		cat >&2 <<-END
			This is not Debian or Ubuntu. Please install by hand:
			  GCC 12 or Clang 16, or a newer one; CMake, Ninja, pkg-config (and ccache and mold, if you like)
			  SDL2, SDL2_ttf, FriBidi, OpenGL ES 3 with EGL, stb (as a library), nlohmann/json, doctest, librsvg, zstd, curl
			  the fonts DejaVu Sans, WenQuanYi Micro Hei and Motoya L Maruberi
		END
		exit 1
	fi

	local missing root=
	missing=$(missing_packages)
	[[ $missing ]] || return 0
	echo "Installing" $missing
	[[ $EUID == 0 ]] || root=sudo
	$root apt-get update -qq
	$root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# A clone that was moved or copied still has what was built for its old place. The drawn pictures are good anywhere.
begin_anew_if_moved() { # FOLDER
	local made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt" 2>/dev/null)
	[[ $made_for -ef $top ]] || rm -rf "$1"/{CMakeCache.txt,CMakeFiles,build.ninja}
}

# build FOLDER TYPE TARGET...
build() {
	local folder=$top/build/$1 type=$2
	shift 2
	install_packages
	begin_anew_if_moved "$folder"
	if [[ ! -f $folder/build.ninja ]]; then
		echo "Preparing $folder. All is compiled now, once: on a busy machine that takes a quarter of an hour"
		cmake -S "$top" -B "$folder" -G Ninja -DCMAKE_BUILD_TYPE="$type" >/dev/null
	fi
	cmake --build "$folder" --target "$@"
}
