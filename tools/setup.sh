# What play, check and bench share. Sourced, not run.
# Says what it does in one line, and ends with one clear sentence when it cannot go on.

cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1
export LC_ALL=C.UTF-8 HOME="${HOME:-/root}"
: "${XDG_RUNTIME_DIR:=$(mktemp -d)}"
export XDG_RUNTIME_DIR
build=${TOLVAR_BUILD:-build}

say() { printf '\033[1m%s\033[0m\n' "$*"; }
stop() { printf '%s\n' "$*" >&2; exit 1; }

packages=(clang-16 lld-16 libclang-rt-16-dev cmake ninja-build ccache pkg-config
  qt6-base-dev qt6-declarative-dev qt6-declarative-dev-tools qt6-shadertools-dev qt6-svg-dev qt6-httpserver-dev
  qt6-websockets-dev nlohmann-json3-dev libopenal-dev libsndfile1-dev libgtest-dev libbenchmark-dev libgl-dev
  libqt6sql6-sqlite libgl1-mesa-dri xvfb xauth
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
  "${root[@]}" apt-get update -qq || stop "The list of Debian packages could not be fetched: is there a network?"
  "${root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null ||
    stop "Debian could not install these packages: ${missing[*]}"
}

build_targets() {
  local free; free=$(df -Pk . | awk 'NR == 2 { print int($4 / 1024) }')
  [ "$free" -ge 3000 ] || stop "The disk is nearly full: $free MB are free and the build needs 3000."
  if [ ! -f "$build/build.ninja" ]; then
    say "Preparing the build in $build/"
    cmake -G Ninja -B "$build" >"$build.log" 2>&1 || { tail -n 25 "$build.log"; stop "The build could not be prepared."; }
    rm -f "$build.log"
  fi
  say "Building ${*:-everything}"
  ninja -C "$build" "$@" >"$build/ninja.log" 2>&1 || {
    grep -E 'error|FAILED' "$build/ninja.log" | head -n 30
    stop "The build failed; all of it is in $build/ninja.log."
  }
}
