#!/usr/bin/env bash
# A server runs as long as anybody shares its lock, and ends however the last one does.
set -euo pipefail
lock=$(mktemp)
trap 'rm "$lock"' EXIT
fail() { echo "$*" >&2; exit 1; }

exec 7>"$lock" 9>"$lock"
flock -s 7
flock -s 9
"$(dirname "$0")/../../tools/keepServer.sh" "$lock" tail -f /dev/null 7>&- 9>&- &
keeper=$!
tail -f /dev/null 9>&- &
player=$!
exec 9>&-  # the first player is gone
exec 7>&-
flock -n "$lock" true && fail "nobody seems to play"
kill -0 $keeper || fail "the server ended with the first player"
kill -9 $player
wait $keeper || true
flock -n "$lock" true || fail "the server is still there"
