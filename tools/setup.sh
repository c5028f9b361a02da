# What play, check and bench share. Sourced, not run.
# Says what it does in one line, and ends with one clear sentence when it cannot go on.

cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1
export LC_ALL=C.UTF-8
# Some places that run this have no home, or none to write to.
[ -w "${HOME:-}" ] || export HOME=$PWD/.cache
[ -w "${XDG_RUNTIME_DIR:-}" ] || export XDG_RUNTIME_DIR=$PWD/.cache/run
mkdir -p "$HOME" && mkdir -p -m 700 "$XDG_RUNTIME_DIR"
build=${TOLVAR_BUILD:-build}

say() { if [ -t 1 ]; then printf '\033[1m%s\033[0m\n' "$*"; else printf '%s\n' "$*"; fi; }
stop() { printf '%s\n' "$*" >&2; exit 1; }

packages=(clang-16 lld-16 libclang-rt-16-dev cmake ninja-build ccache pkg-config
  qt6-base-dev qt6-declarative-dev qt6-declarative-dev-tools qt6-shadertools-dev qt6-svg-dev qt6-httpserver-dev
  qt6-websockets-dev nlohmann-json3-dev libopenal-dev libsndfile1-dev libgtest-dev libgmock-dev libbenchmark-dev libgl-dev
  libfluidsynth3 fluidr3mono-gm-soundfont libqt6sql6-sqlite libgl1-mesa-dri xvfb xauth
  qml6-module-qtquick qml6-module-qtquick-window qml6-module-qtqml qml6-module-qtqml-workerscript)

install_packages() {
  command -v npm >/dev/null || packages+=(nodejs npm) # Debian's npm does not live beside another Node.
  local missing=() root=()
  local known; known=$(dpkg-query -W -f='${Package} ${db:Status-Status}\n' "${packages[@]}" 2>/dev/null)
  for package in "${packages[@]}"; do
    grep -q "^$package installed" <<<"$known" || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return
  say "Installing ${#missing[@]} Debian packages"
  command -v apt-get >/dev/null || stop "Tolvar sets itself up on Debian 12; please install here by hand: ${missing[*]}"
  [ "$(id -u)" = 0 ] || root=(sudo)
  export DEBIAN_FRONTEND=noninteractive
  # Debian's own installer leaves the first user without sudo when root has a password.
  "${root[@]}" apt-get --version >/dev/null ||
    stop "You may not install packages here. Please let root do it: apt-get install --no-install-recommends ${missing[*]}"
  "${root[@]}" apt-get update -qq || stop "The list of Debian packages could not be fetched: is there a network?"
  "${root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null ||
    stop "Debian could not install these packages: ${missing[*]}"
}

build_targets() {
  local free needed=300
  [ -d "$build" ] || needed=4000
  free=$(df -Pm . | awk 'NR == 2 { print $4 }')
  [ "$free" -ge "$needed" ] || stop "The disk is nearly full: $free MB are free and the build needs $needed."
  mkdir -p "$build"
  if [ ! -f "$build/build.ninja" ]; then
    say "Preparing the build in $build/"
    run_logged "prepared" cmake -G Ninja -B "$build"
  fi
  say "Building ${*:-everything}"
  run_logged "finished" ninja -C "$build" "$@"
}

# Shows only what went wrong, and keeps the rest.
run_logged() {
  local aim=$1 log=$build/$2.log; shift
  "$@" >"$log" 2>&1 && return
  ! grep -q 'No space left' "$log" || stop "The disk is full, so the build could not be $aim."
  grep -EA4 'error:|Error |FAILED' "$log" | head -n 40
  stop "The build could not be $aim; $log tells all of it."
}
