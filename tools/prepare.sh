# Shared by play and test: what the machine needs, and building the game into build/game.

# Debian packages by the command or file that shows they are there.
need_packages() {
  local missing=()
  command -v dotnet >/dev/null || { echo "The .NET 10 SDK is missing: see https://dot.net" >&2; exit 1; }
  [ "$(uname)" = Linux ] || return 0
  # file pattern, package
  local needs=(
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc fonts-noto-cjk"
    "/usr/lib/*/libGL.so.1 libgl1"
    "/usr/lib/*/dri/swrast_dri.so libgl1-mesa-dri"
    "/usr/lib/*/libX11.so.6 libx11-6"
    "/usr/lib/*/libXrandr.so.2 libxrandr2"
    "/usr/lib/*/libXinerama.so.1 libxinerama1"
    "/usr/lib/*/libXcursor.so.1 libxcursor1"
    "/usr/lib/*/libXi.so.6 libxi6"
    "/usr/lib/*/libasound.so.2 libasound2"
  )
  for need in "${needs[@]}"; do
    compgen -G "${need% *}" >/dev/null || missing+=("${need#* }")
  done
  command -v xvfb-run >/dev/null || missing+=(xvfb)
  command -v bc >/dev/null || missing+=(bc)
  [ ${#missing[@]} -eq 0 ] && return 0
  echo "Installing with apt-get: ${missing[*]}" >&2
  local sudo=()
  [ "$(id -u)" = 0 ] || { sudo=(sudo); echo "This needs administrator rights; you may be asked for your password." >&2; }
  "${sudo[@]}" apt-get update -qq && "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}" >/dev/null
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
