# Compiler settings and the outside packages, for the whole project.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

set(VELMORA_SANITIZE "" CACHE STRING "Sanitizers to build with: address,undefined or thread")

# No fused multiply-add: pictures and game logic must come out the same on every machine.
# Files are named from the project's root, so that what one checkout has compiled serves another.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -ffp-contract=off
                    -ffile-prefix-map=${PROJECT_SOURCE_DIR}/=)
# Newer compilers warn of more, and must still build the game.
if(CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    add_compile_options(-Werror)
endif()
if(CMAKE_BUILD_TYPE STREQUAL "Debug")
    add_compile_options(-g -Og)
elseif(VELMORA_SANITIZE)
    add_compile_options(-g1 -O1)
else()
    add_compile_options(-g1 -O2)
endif()
if(VELMORA_SANITIZE)
    add_compile_options(-fsanitize=${VELMORA_SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_link_options(-fsanitize=${VELMORA_SANITIZE})
    # Every check brings addresses of its own. Relocating those millions took a second at the start of each test.
    string(APPEND CMAKE_EXE_LINKER_FLAGS " -no-pie")
endif()
if(CMAKE_BUILD_TYPE STREQUAL "Debug" OR VELMORA_SANITIZE)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
else()
    add_compile_definitions(NDEBUG)
endif()
# SDL asks this of its users; with it everywhere, all can share the precompiled headers.
add_compile_definitions(_REENTRANT)
add_link_options(LINKER:--as-needed)

# Both only save time, so the build does without them.
find_program(CCACHE ccache)
if(CCACHE)
    # Without these two allowances it caches nothing that uses a precompiled header.
    # The next two settings spare it a run of the preprocessor, and the reading of that large header for every file.
    # With the last two, all checkouts on a machine share what it has cached.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_DEPEND=1 CCACHE_INODECACHE=1
                                        CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

find_package(Threads REQUIRED)
find_package(ZLIB REQUIRED)
find_package(GTest REQUIRED)
find_package(PkgConfig REQUIRED)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(GL REQUIRED IMPORTED_TARGET gl)
pkg_check_modules(FLUIDSYNTH REQUIRED IMPORTED_TARGET fluidsynth)
pkg_check_modules(FFMPEG REQUIRED IMPORTED_TARGET libavformat libavcodec libavutil libswscale libswresample)
