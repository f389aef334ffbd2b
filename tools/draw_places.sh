#!/usr/bin/env bash
# Draws docs/places.jpg, the README's picture of all places.
set -euo pipefail
top=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
source "$top/tools/setup.sh"

build play Release draw-places >&2
exec "$top/build/play/draw-places" "$top/docs/places.jpg"
