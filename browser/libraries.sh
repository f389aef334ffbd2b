#!/usr/bin/env bash
# Compiles the libraries that the game needs in a page, from their authors' archives. Called by browser/tools.sh.
# By hand, as their own scripts try the compiler hundreds of times to learn what is known here.
set -euo pipefail
to=/libraries
rm -rf /sources/built $to
mkdir -p /sources/built $to/{include,lib/pkgconfig,objects}
cd /sources/built

compiled=0

unpack() { # NAME
	mkdir "$1"
	tar -x -C "$1" --strip-components=1 -f "$(ls /sources/"$1"_*.orig.tar.*)"
}

describe() { # NAME LIBRARY: for pkg-config
	printf '%s\n' "Name: $1" "Description: $1" "Version: 1" "Cflags: -I$to/include" "Libs: $2" >"$to/lib/pkgconfig/$1.pc"
}

compile() { # NAME FLAGS FILE...
	local name=$1 flags=$2
	shift 2
	echo "$((++compiled)) of 6: $name"
	mkdir -p "$to/objects/$name"
	(cd "$to/objects/$name" && printf '%s\0' "$@" |
		xargs -0 -P 4 -n 12 emcc -O2 -w -fwasm-exceptions $flags -I$to/include -c)
	emar rcs "$to/lib/lib$name.a" "$to/objects/$name"/*.o
	describe "$name" "$to/lib/lib$name.a"
}

for name in libsdl2 libsdl2-ttf freetype fribidi libzstd; do unpack $name; done

sdl=$PWD/libsdl2
cp "$sdl"/include/*.h $to/include
compile sdl2 "-I$sdl/include" "$sdl"/src/*.c \
	"$sdl"/src/{atomic,audio,cpuinfo,dynapi,events,file,haptic,joystick,libm,locale,misc,power,render}/*.c \
	"$sdl"/src/{sensor,stdlib,thread,timer,video}/*.c \
	"$sdl"/src/{audio,video,joystick,locale,misc,power,filesystem}/emscripten/*.c \
	"$sdl"/src/{audio,haptic,sensor,video}/dummy/*.c "$sdl"/src/render/{opengles2,software}/*.c \
	"$sdl"/src/{audio/disk,video/yuv2rgb,timer/unix,loadso/dlopen,thread/generic}/*.c

free=$PWD/freetype
cp -r "$free"/include/* $to/include
printf 'FT_USE_MODULE(%s)\n' "FT_Driver_ClassRec, tt_driver_class" "FT_Module_Class, psnames_module_class" \
	"FT_Module_Class, sfnt_module_class" "FT_Renderer_Class, ft_smooth_renderer_class" \
	>$to/include/freetype/config/ftmodule.h
sed -i '/define FT_CONFIG_OPTION_USE_ZLIB/d' $to/include/freetype/config/ftoption.h
compile freetype2 -DFT2_BUILD_LIBRARY "$free"/src/base/ft{base,bbox,bitmap,debug,glyph,init,mm,stroke,synth,system}.c \
	"$free"/src/{psnames/psnames,sfnt/sfnt,smooth/smooth,truetype/truetype}.c
cp libsdl2-ttf/SDL_ttf.h $to/include
compile SDL2_ttf -DTTF_USE_HARFBUZZ=0 "$PWD/libsdl2-ttf/SDL_ttf.c"
echo "Requires: freetype2 sdl2" >>$to/lib/pkgconfig/SDL2_ttf.pc

cp fribidi/lib/*.h $to/include
cat >$to/include/fribidi-config.h <<'END'
#define FRIBIDI "fribidi"
#define FRIBIDI_NAME "GNU FriBidi"
#define FRIBIDI_VERSION "1"
#define FRIBIDI_BUGREPORT ""
#define FRIBIDI_INTERFACE_VERSION_STRING "4"
#define FRIBIDI_MAJOR_VERSION 1
#define FRIBIDI_MINOR_VERSION 0
#define FRIBIDI_MICRO_VERSION 0
#define FRIBIDI_SIZEOF_INT 4
END
compile fribidi "-DHAVE_STDLIB_H -DHAVE_STRING_H -DHAVE_STRINGIZE -DSTDC_HEADERS" "$PWD"/fribidi/lib/*.c

cp libzstd/lib/zstd*.h $to/include
compile libzstd "" "$PWD"/libzstd/lib/{common,decompress}/*.c

cp -r /usr/include/{stb,nlohmann} $to/include
for part in STB_IMAGE STB_IMAGE_WRITE STB_RECT_PACK; do echo "#define ${part}_IMPLEMENTATION"; done >stb.c
printf '#include <stb/%s>\n' stb_image.h stb_image_write.h stb_rect_pack.h stb_vorbis.h >>stb.c
compile stb "" "$PWD/stb.c"

describe glesv2 "" # comes with the compiler
touch $to/complete
