#!/usr/bin/env bash
# A header includes only its own folder and those below it. Names each line that looks up.
cd "$(dirname "$0")/.." || exit 2
grep -rn --include='*.h' '^#include "\(engine\|client\|server\|content\)/' engine client | awk -F'[:"]' '
  function folder(path, parts) {
    split(path, parts, "/")
    return parts[1] == "client" ? parts[2] : parts[1]
  }
  function height(name) { return name in at ? at[name] : at["features"] }
  BEGIN {
    split("engine base shell net data characters world shop inventory dance features racing app server", order, " ")
    for (i in order) at[order[i]] = i + 0
    at["ui"] = at["net"]
    at["texts"] = at["base"]
    at["content"] = at["server"]
  }
  {
    from = folder($1); to = folder($4)
    if (from == to || height(to) < height(from) || (height(to) == height(from) && from ~ /^(net|ui)$/)) next
    print $1 ":" $2 ": looks up to " $4
    found = 1
  }
  END { exit found }'
