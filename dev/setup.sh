# Shared by play, check and bench: installs missing packages, and defines how a preset is built.

missing=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p' |
  grep -vxFf - packages.txt | sed '/^#/d')
if [ -n "$missing" ] && ! command -v apt-get >/dev/null; then
  echo "This needs what these Debian packages contain:" $missing
elif [ -n "$missing" ]; then
  sudo=; [ "$(id -u)" = 0 ] || sudo=sudo
  echo "Installing:" $missing
  $sudo apt-get update -qq
  DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y -qq --no-install-recommends $missing >/dev/null
fi

# build PRESET TARGET... Builds in the same folder wait for each other: somebody else may play or measure there.
build() {
  preset=$1
  shift
  mkdir -p "build/$preset"
  # A checkout that was moved or copied is configured again; the compiled files come from the compiler's cache.
  flock "build/$preset" grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$preset/CMakeCache.txt" ||
    rm -f "build/$preset/CMakeCache.txt" "build/$preset/build.ninja"
  # CI always configures: only there the preset turns warnings into errors.
  [ -z "$CI" ] && [ "build/$preset/build.ninja" -nt CMakePresets.json ] ||
    flock "build/$preset" cmake --preset "$preset" >/dev/null
  flock "build/$preset" cmake --build --preset "$preset" --target "$@" -- --quiet
}
