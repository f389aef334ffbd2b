#!/usr/bin/env bash
# Makes effects and tunes from what is written in tools/sounds/, and tells how long and how loud they are:
#
#	tools/make_sound.sh pop playroom    # effects/pop.txt -> data/Sfx/pop.ogg, music/playroom.txt -> data/Music/playroom.ogg
set -euo pipefail
top=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
source "$top/tools/setup.sh"
packages="g++ vorbis-tools" install_packages
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

# All files as one: then they are compiled in a third of the time.
printf '#include "%s"\n' "$top"/tools/sounds/{,voices/}*.cpp |
	"${CXX:-g++}" -std=c++20 -O2 -I "$top" -o "$work/synth" -x c++ -
for name; do
	wav=$work/$name.wav
	if [[ -f $top/tools/sounds/music/$name.txt ]]; then
		"$work/synth" music "$top/tools/sounds/music/$name.txt" "$wav"
		oggenc -Q -q 3 --serial 1 -o "$top/data/Music/$name.ogg" "$wav"
	else
		"$work/synth" sound "$top/tools/sounds/effects/$name.txt" "$wav"
		oggenc -Q -q 4 --serial 1 -o "$top/data/Sfx/$name.ogg" "$wav"
	fi
	"$work/synth" measure "$wav"
done
