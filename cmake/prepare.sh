# What ./run and ./test share. Sourced, from the project's folder.

fail() {
    printf '%s\n' "$@" >&2
    exit 1
}

# apt ARGUMENT...: apt-get as root, once no other holds its locks. A machine that has just started may be installing its
# own packages.
apt() {
    local errors told=
    until errors=$(exec "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive LC_ALL=C apt-get "$@" 2>&1 >&3); do
        [[ $errors = *"Could not get lock"* ]] || { echo "$errors" >&2; return 1; }
        [ -n "$told" ] || echo "Waiting for another program that installs packages." >&2
        told=yes
        sleep 2
    done
} 3>&1

# Installs what packages.txt names and the machine lacks.
install_packages() {
    local wanted missing sudo=()
    wanted=$(grep -Ev '^(#|$)' packages.txt | sort)
    command -v dpkg-query >/dev/null ||
        fail "This project is built on Debian 12, with these packages:" "  $(xargs <<<"$wanted")"

    missing=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null |
        sed -n 's/^installed //p' | sort -u | comm -13 - <(echo "$wanted") | xargs) || true
    [ -n "$missing" ] || return 0

    local advice=("These packages are missing, and I couldn't install them. As root, run:"
        "  apt-get update && apt-get install --no-install-recommends $missing")
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "${advice[@]}"
        sudo=(sudo)
    fi
    echo "Installing $missing"
    "${sudo[@]}" true || fail "${advice[@]}"  # who may not use sudo is asked only once

    apt update -qq || true  # one source that is down needn't stop the others
    if [ -t 1 ]; then
        apt install --no-install-recommends $missing --yes --show-progress
    else
        apt install --no-install-recommends $missing -qq >/dev/null
    fi || fail "${advice[@]}"
}

# Whether a preset's build was made for this folder. It names its sources by their whole paths, so that of a copied or
# moved project would build the old ones.
belongs_here() {
    named() { sed -n "s/^CMAKE_$2:INTERNAL=//p" "build/$1/CMakeCache.txt" 2>/dev/null; }
    [ "$(named "$1" HOME_DIRECTORY)" -ef . ] && [ "$(named "$1" CACHEFILE_DIR)" -ef "build/$1" ]
}

# For programs under the sanitizers. With TZ set, the C library reads the time zone only once. Otherwise each thread
# that asks does so, under a lock that the thread sanitizer doesn't know.
set_sanitizer_options() {
    export ASAN_OPTIONS=handle_sigill=1 UBSAN_OPTIONS=print_stacktrace=1 TSAN_OPTIONS=halt_on_error=1 TZ=:/etc/localtime
}

configure() {
    local output
    # The log tells what has lost its source, and in a copy would mean files of the first project.
    belongs_here "$1" || rm -f "build/$1"/{build.ninja,CMakeCache.txt,.ninja_log}
    output=$(cmake --preset "$1" 2>&1) || fail "$output"
}

# build PRESET [TARGET...]: shows its progress on a terminal, elsewhere only errors.
build() {
    local preset=$1 jobs
    shift
    third_party/angelscript/sync  # CMake does it too, but here its advice stands alone
    [ "build/$preset/build.ninja" -nt CMakePresets.json ] && belongs_here "$preset" || configure "$preset"

    # A container's user may have no home that he can write.
    local cache=$(ccache --get-config cache_dir)
    mkdir -p "$cache" 2>/dev/null && [ -w "$cache" ] || export CCACHE_DISABLE=1

    # A compiler takes up to 1.5 GiB.
    jobs=$(awk -v cores="$(nproc)" '/^MemTotal/ { fit = int($2 / 1500000) + 1; print fit < cores ? fit : cores }' /proc/meminfo)
    local ninja=(ninja -C "build/$preset" -j "$jobs" "$@") log="build/$preset/build.log"
    if [ -t 1 ]; then
        "${ninja[@]}"
    else
        "${ninja[@]}" >"$log" || fail "$(grep -v '^\[[0-9]*/' "$log")"
    fi
    # What has lost its source goes too, or this build alone would still find it.
    ninja -C "build/$preset" -t cleandead >/dev/null
}
