# Sourced by ./run and ./test, from the project's root: installs what is missing and builds.

step() { printf '\033[1m==> %s\033[0m\n' "$*" >&2; }
fail() { printf '%s\n' "$*" >&2; exit 1; }

install_packages() {
  local wanted missing as_root=()
  wanted=$(grep -v '^#' packages.txt)
  missing=$(comm -23 <(sort -u <<<"$wanted") \
    <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p' | sort -u))
  [ -n "$missing" ] || return 0
  # shellcheck disable=SC2086  # one word a package
  set -- $missing
  step "Installing $# Debian packages that this needs: $*"
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "Please install them as root: apt-get install $*"
    as_root=(sudo)
    # Without a terminal nobody can type a password.
    if [ ! -t 0 ]; then
      sudo -n true 2>/dev/null || fail "Please install them first: sudo apt-get install $*"
      as_root=(sudo -n)
    fi
  fi
  "${as_root[@]}" apt-get update -q || fail "The package lists could not be read."
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends "$@" ||
    fail "Some packages could not be installed."
}

# build PRESET [TARGET ...]
build() {
  local preset=$1 targets=()
  shift
  [ $# = 0 ] || targets=(--target "$@")
  if [ ! -f "build/$preset/build.ninja" ]; then
    step "Preparing the build (the first one takes some minutes)"
    cmake --preset "$preset" >/dev/null || fail "The build could not be prepared."
  fi
  cmake --build --preset "$preset" "${targets[@]}" || fail "The build failed."
}
