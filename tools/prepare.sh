# Shared by play and test: what the machine needs, and building the game into build/game.

# Installs what is missing, or names it where that cannot be done: what the game needs, and the programs that are given.
need_packages() {
  [[ $'\n'$(dotnet --list-sdks 2>/dev/null) == *$'\n'10.* ]] || { echo "The .NET 10 SDK is missing: see https://dot.net" >&2; exit 1; }
  [ "$(uname)" = Linux ] || return 0
  # What shows that it is there, and its Debian package; for three libraries one that brings them along, since theirs are called differently in each release.
  local needs=(
    "NotoSansCJK-Bold.ttc fonts-noto-cjk"
    "libGL.so.1 libgl1"
    "swrast_dri.so libgl1-mesa-dri"
    "libXrandr.so.2 libxrandr2"
    "libasound.so.2 libasound2-dev"
    "libicuuc.so icu-devtools"
    "ca-certificates.crt ca-certificates"
  )
  local there need missing=() as=env # or sudo: env changes nothing
  there=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p; find /usr/share/fonts /usr/lib{,64,/*}/dri /etc/ssl/certs 2>/dev/null; true)
  for need in "${needs[@]}"; do
    [[ $there == *"/${need% *}"* ]] || missing+=("${need#* }")
  done
  # Programs are in packages of their names, written small.
  for need in "$@"; do
    command -v "$need" >/dev/null || missing+=("${need,,}")
  done
  [ ${#missing[@]} -eq 0 ] && return 0
  [ "$(id -u)" = 0 ] || as=sudo
  if command -v apt-get >/dev/null && command -v $as >/dev/null; then
    echo "Installing with apt-get: ${missing[*]}" >&2
    [ $as = env ] || echo "This needs administrator rights; you may be asked for your password." >&2
    # One broken source does not matter: the others have the packages.
    $as apt-get update -qq || true
    $as env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}" >/dev/null && return 0
  fi
  # Some of it may not be needed here, as where there is no sound: what follows tells.
  echo "Please install what is missing. In Debian it is called: ${missing[*]}" >&2
}

# Every file that a build reads, with its size and the time of its last change, which no copying and moving back can hide.
sources() {
  find Directory.*.props content engine src tools -type f -not -path '*/obj/*' -not -path '*/bin/*' "$@" -printf '%p %s %C@\n' | LC_ALL=C sort
}

# $1 lists the sources of a build that succeeded: what changed while it ran is not in it, so it is built the next time.
is_fresh() {
  sources "${@:2}" | cmp -s - "$1"
}

build_game() {
  # Code that is compiled ahead opens its first window, and its first match, without a hitch.
  local ahead=()
  [ "$(uname -sm)" = "Linux x86_64" ] && ahead=(--use-current-runtime --self-contained false -p:PublishReadyToRun=true)
  # An interrupted build leaves half-written files, which the next one would take for whole.
  [ -f "$1" ] || rm -rf src/obj/Release/net10.0/*/R2R
  rm -f "$1"
  mkdir -p build
  sources >build/sources.txt
  dotnet publish src -c Release "${ahead[@]}" -o build/game --nologo -v q -clp:NoSummary &&
  dotnet run --project tools/ContentBuilder -c Release -- . &&
  mv build/sources.txt "$1"
}

# The content builder brings the game's code along, so one plain build makes both. It takes seconds even when there is nothing to
# compile, so it is left out when only tables, windows or drawings changed.
build_quickly() {
  local builder=tools/ContentBuilder/bin/Release/net10.0/ContentBuilder.dll built=build/code.txt
  local code=(-not '(' -path 'content/*' -not -name '*.cs' ')')
  if ! [ -f "$builder" ] || ! [ -f src/bin/Release/net10.0/Quartzbay ] || ! is_fresh "$built" "${code[@]}"; then
    rm -f "$built"
    mkdir -p build
    sources "${code[@]}" >build/sources.txt
    dotnet build tools/ContentBuilder -c Release --nologo -v q -clp:NoSummary >&2 && mv build/sources.txt "$built" || return 1
  fi
  dotnet "$builder" .
}
