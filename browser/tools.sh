# The tools that make a page: a compiler for it, which older systems don't have, the libraries, and a browser for the
# test. They live in a Debian system of their own, in a folder outside the project that all clones share.

tools=${XDG_CACHE_HOME:-$HOME/.cache}/page-tools

with_tools() { # COMMAND...
	bwrap --bind "$tools" / --dev /dev --proc /proc --bind /tmp /tmp --bind "$top" "$top" --chdir "$top" \
		--unsetenv NODE_EXTRA_CA_CERTS --setenv HOME /root --setenv PKG_CONFIG_PATH /libraries/lib/pkgconfig "$@"
}

# The libraries come as their authors' archives.
make_tools() {
	[[ -e $tools/libraries/complete ]] && return
	echo "Fetching the tools that make a page, this once: 3.3 GB in $tools"
	rm -rf "$tools"
	mkdir -p "$tools"
	local wanted=emscripten,cmake,ninja-build,pkg-config,ccache,xz-utils,libstb-dev,nlohmann-json3-dev,librsvg2-bin,chromium
	wanted+=,fonts-dejavu-core,fonts-wqy-microhei,fonts-motoya-l-maruberi
	mmdebstrap --variant=apt --include="$wanted" \
		--customize-hook='sed -n "s/^deb /deb-src /p" "$1/etc/apt/sources.list" >"$1/etc/apt/sources.list.d/sources.list"' \
		--customize-hook='chroot "$1" apt-get update -qq' \
		--customize-hook='chroot "$1" sh -c "mkdir /sources && cd /sources &&
			apt-get -o APT::Sandbox::User=root source -q --tar-only libsdl2 libsdl2-ttf freetype fribidi libzstd"' \
		trixie - | tar -x --no-same-owner -C "$tools" --exclude='./dev/*'
	echo "Compiling the libraries"
	with_tools bash browser/libraries.sh
}
