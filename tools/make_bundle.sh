#!/usr/bin/env bash
# Packs a folder that is laid out like data/ into a bundle, with its manifest beside it. A server offers both:
#
#	tools/make_bundle.sh barn/ server/barn_1.0    # barn/Locations/barn.json, barn/Sprites/Barn/tractor.svg, ...
set -euo pipefail
draw_pictures=$(ls -t "$(dirname "${BASH_SOURCE[0]}")"/../build/*/draw-pictures | head -1)
folder=$(realpath "$1") bundle=$(realpath -m "$2") work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

"$draw_pictures" "$folder" "$work/pictures.dat"
(cd "$folder" && find . -name '*.json' -exec cp --parents -t "$work" {} +)
cd "$work"
mapfile -t files < <(find . -type f -printf '%P\n' | sort)
{ stat -c '%s %n' "${files[@]}"; echo; cat "${files[@]}"; } >"$bundle"

# The game looks for the hash in the sixth line.
cat >"$bundle.manifest" <<END
ManifestFileVersion: 1
Content:
  Files: ${#files[@]}
  Bytes: $(stat -c %s "$bundle")
  Half of its SHA-256:
  Hash: $(sha256sum "$bundle" | head -c 32)
END
