# shellcheck shell=bash
# What ./play, ./test, ./check, ./bench and .ci/run have in common: installing, building, running the tests.
set -euo pipefail

house=$(dirname "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")")

fail() {
  printf '%s\n' '' "$@" >&2
  exit 1
}

# Passes on what it reads, but turns the lines "@DONE/ALL ..." into one line that grows, or into one for each fifth
# of the way where nobody watches.
show_progress() {
  local what=$1 line numbers percent next=20 shown=
  while IFS= read -r line || [ -n "$line" ]; do
    if [[ ! $line =~ ^@([0-9]+)/([1-9][0-9]*) ]]; then
      printf '%s%s\n' "$shown" "$line"
      shown=
      continue
    fi
    numbers=("${BASH_REMATCH[@]}")
    percent=$((100 * numbers[1] / numbers[2]))
    if [ -t 1 ]; then
      printf '\r%s: %d of %d' "$what" "${numbers[1]}" "${numbers[2]}"
      shown=$'\r\e[K'
    elif [ "$percent" -ge "$next" ]; then
      echo "$what: $percent %"
      next=$((percent / 20 * 20 + 20))
    fi
  done
  printf '%s' "$shown"
}

# as_root COMMAND...
as_root() {
  if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi
}

# install_missing PACKAGE...
install_missing() {
  local missing
  command -v dpkg-query >/dev/null || return 0 # No Debian: CMake says what it does not find.
  missing=$(comm -23 <(printf '%s\n' "$@" | sort -u) \
    <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "$@" 2>/dev/null | sed -n 's/^installed //p' | sort) | xargs)
  [ -n "$missing" ] || return 0

  echo "Installing what Tallowick needs and this machine lacks: $missing"
  [ "$(id -u)" = 0 ] || command -v sudo >/dev/null ||
    fail "Only root can install packages, and there is no sudo. As root, run:" "  apt-get install $missing"
  as_root apt-get -qq update || true # What is known already may do.
  # Its progress comes through a channel of its own: packages that speak while they are set up fail on a shared one.
  # shellcheck disable=SC2086
  as_root sh -c 'DEBIAN_FRONTEND=noninteractive apt-get "$@" 3>&1 >/dev/null' sh \
    -qq -y --no-install-recommends -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=3 install $missing </dev/null |
    sed -unE 's/^(dl|pm)status:.*:([0-9]+)\.[0-9]+:.*/@\2\/100/p' | show_progress "Installing" ||
    fail "That did not work; the reason stands above. Once it is mended, start again, or run by hand:" \
      "  apt-get install $missing"
}

# clang_tool NAME: prints the program's path, of clang 19 or the next version that is installed.
clang_tool() {
  command -v "$1"-{19..39} "$1" | sed -n 1p
}

# Prints the version of clang that is or can be installed: 19, or the next one on a system that no longer offers 19.
clang_version() {
  local installed
  installed=$(clang_tool clang++)
  if [[ $installed =~ -([0-9]+)$ ]]; then
    echo "${BASH_REMATCH[1]}"
  else
    apt-cache pkgnames clang- | sed -nE 's/^clang-(19|[23][0-9])$/\1/p' | sort -n | sed -n 1p
  fi
}

install_packages() {
  local clang wanted
  if command -v apt-cache >/dev/null; then
    clang=$(clang_version)
    if [ -z "$clang" ]; then # A new system may not know any packages yet.
      echo "Looking up which compiler this system offers."
      as_root apt-get -qq update 2>/dev/null || true # If this fails, so does the installation, which says why.
      clang=$(clang_version)
    fi
  fi
  mapfile -t wanted < <(sed -E "s/ *#.*//; /^$/d; s/-19\b/-${clang:-19}/" "$house/cmake/packages.txt")
  install_missing "${wanted[@]}"
}

# All cores, or half of them while someone else builds or tests here; a compiler or a test may take 0.8 GB.
jobs_now() {
  local jobs by_memory
  jobs=$(nproc)
  if grep -qsxE 'ninja|ctest' /proc/[0-9]*/comm; then jobs=$(((jobs + 1) / 2)); fi
  by_memory=$(awk '/^MemAvailable/ { print int($2 / 800000) + 1 }' /proc/meminfo)
  echo $((jobs < by_memory ? jobs : by_memory))
}

# build PRESET TARGET...
build() {
  local folder=$house/build/$1 source compiler
  # A build folder that was moved or copied with its work tree would go on building the sources of the old place. One
  # whose compiler was removed, as by an upgrade of the system, could not build at all.
  if [ -f "$folder/CMakeCache.txt" ]; then
    source=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt")
    compiler=$(sed -n 's/^CMAKE_CXX_COMPILER:[^=]*=//p' "$folder/CMakeCache.txt")
    if [ ! "$source" -ef "$house" ] || [ ! -x "$compiler" ]; then rm -rf "$folder"; fi
  fi
  if [ ! "$folder/build.ninja" -nt "$house/CMakePresets.json" ]; then
    mkdir -p "$folder"
    (cd "$house" && cmake --preset "$1") >"$folder/configure.log" 2>&1 ||
      fail "$(cat "$folder/configure.log")" "The build could not be prepared; the reason stands above."
  fi
  NINJA_STATUS='@%f/%t ' ninja -C "$folder" -j "${TALLOWICK_JOBS:-$(jobs_now)}" "${@:2}" 2>&1 |
    # Left out: the command line of a compiler that failed, and what CMake says when nothing is wrong.
    sed -uE '/^FAILED: /{n;d}; /^(-- |ninja: (Entering|no work)|@0\/)/d' | show_progress "Building ($1)" ||
    fail "The build failed; the reason stands above."
}

# run_tests PRESET [FILTER]
run_tests() {
  cd "$house/build/$1"
  # The tests start the game thousands of times. With large pages, its memory is ready sooner.
  GLIBC_TUNABLES=glibc.malloc.hugetlb=1 \
    ctest -j "${TALLOWICK_JOBS:-$(jobs_now)}" --output-on-failure --no-tests=error ${2:+-R "$2"} |
    sed -uE '/^ +Start +[0-9]+: /d; s/^ *([0-9]+\/[0-9]+) Test +#[0-9]+: .* Passed +[0-9.]+ sec$/@\1/' |
    show_progress "Testing ($1)"
}
