#!/usr/bin/env bash
# keepServer.sh LOCK COMMAND ...: runs a server until nobody shares the lock any more. Until it has ended, the
# next one who wants the lock waits.
exec 8>"$1"
shift
"$@" 8>&- &
flock 8 &
wait -n  # the server by itself, or the last client
kill $(jobs -pr) 2>/dev/null
wait
