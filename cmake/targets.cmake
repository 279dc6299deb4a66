# The few kinds of target that the project has. Sources are found by folder, so a new file needs no line anywhere.

include(GoogleTest)

# Adds every folder below `parent` that has a CMakeLists.txt.
function(velmora_add_folders parent)
    file(GLOB lists CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${parent}/*/CMakeLists.txt)
    foreach(list ${lists})
        cmake_path(GET list PARENT_PATH folder)
        add_subdirectory(${folder})
    endforeach()
endfunction()

# The .cpp files of the current folder at any depth, less any main.cpp and the folders with a CMakeLists.txt of their own.
function(velmora_sources out)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    file(GLOB lists CONFIGURE_DEPENDS */CMakeLists.txt)
    foreach(list ${lists})
        cmake_path(GET list PARENT_PATH folder)
        file(GLOB_RECURSE theirs ${folder}/*.cpp)
        list(REMOVE_ITEM sources ${theirs})
    endforeach()
    set(${out} ${sources} PARENT_SCOPE)
endfunction()

# Most of a compilation is the reading of outside headers, so those are compiled once for all targets. Only headers that
# never change belong here. A target uses them by REUSE_FROM, and must have the same options.
function(velmora_precompiled name)
    file(CONFIGURE OUTPUT ${name}.cpp CONTENT "")
    add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
    target_precompile_headers(${name} PRIVATE <algorithm> <array> <bit> <cmath> <cstdint> <cstring> <functional> <map>
                              <memory> <mutex> <numeric> <optional> <span> <string> <string_view> <utility> <vector> ${ARGN})
endfunction()
velmora_precompiled(standard_headers)
velmora_precompiled(test_headers <gtest/gtest.h>)
target_link_libraries(test_headers PRIVATE GTest::gtest)

# A test's own code runs once, so optimising it costs more than it saves.
set(TEST_OPTIONS -O0)
target_compile_options(test_headers PRIVATE ${TEST_OPTIONS})

# velmora_library(name [USES library...])
function(velmora_library name)
    cmake_parse_arguments(arg "" "" "USES" ${ARGN})
    velmora_sources(sources)
    if(sources)
        add_library(${name} STATIC ${sources})
        target_precompile_headers(${name} REUSE_FROM standard_headers)
        set(scope PUBLIC)
    else()
        add_library(${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    target_include_directories(${name} ${scope} ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${name} ${scope} ${arg_USES})
endfunction()

# velmora_tests(name [SHARES count] [USES library...] [NEEDS program...])
# Makes <name>_tests. CTest runs it in `count` processes, each with its share of the tests in a shuffled order, whose seed
# the output names; GTEST_RANDOM_SEED repeats it. Without SHARES each test gets a process of its own: for small programs
# that change what a process has only once, such as its clock.
function(velmora_tests name)
    cmake_parse_arguments(arg "" "SHARES" "USES;NEEDS" ${ARGN})
    velmora_sources(sources)
    if(NOT sources)
        return()
    endif()
    add_executable(${name}_tests ${sources})
    target_link_libraries(${name}_tests PRIVATE test_support ${arg_USES} test_main)
    target_compile_options(${name}_tests PRIVATE ${TEST_OPTIONS})
    target_precompile_headers(${name}_tests REUSE_FROM test_headers)
    if(arg_NEEDS)
        add_dependencies(${name}_tests ${arg_NEEDS})
    endif()
    set_target_properties(${name}_tests PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/tests/bin)
    if(NOT arg_SHARES)
        gtest_discover_tests(${name}_tests TEST_PREFIX ${name}. DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
                             NO_PRETTY_VALUES PROPERTIES TIMEOUT 1200)
        return()
    endif()
    foreach(share RANGE 1 ${arg_SHARES})
        math(EXPR index "${share} - 1")
        add_test(NAME ${name}.${share} COMMAND ${name}_tests --gtest_shuffle)
        set_tests_properties(${name}.${share} PROPERTIES TIMEOUT 1200
                             ENVIRONMENT "GTEST_TOTAL_SHARDS=${arg_SHARES};GTEST_SHARD_INDEX=${index}")
    endforeach()
endfunction()

# velmora_bench(name [USES library...] [NEEDS program...]): makes bench_<name>, but not under a sanitizer.
function(velmora_bench name)
    if(VELMORA_SANITIZE)
        return()
    endif()
    cmake_parse_arguments(arg "" "" "USES;NEEDS" ${ARGN})
    file(GLOB sources CONFIGURE_DEPENDS *.cpp)
    add_executable(bench_${name} ${sources} ${PROJECT_SOURCE_DIR}/bench/folder.cpp)
    set_source_files_properties(${PROJECT_SOURCE_DIR}/bench/folder.cpp PROPERTIES
                                COMPILE_DEFINITIONS BENCH_FOLDER="${PROJECT_BINARY_DIR}/bench")
    target_include_directories(bench_${name} PRIVATE ${PROJECT_SOURCE_DIR})
    target_link_libraries(bench_${name} PRIVATE ${arg_USES})
    target_precompile_headers(bench_${name} REUSE_FROM standard_headers)
    if(arg_NEEDS)
        add_dependencies(bench_${name} ${arg_NEEDS})
    endif()
endfunction()
