# What every folder's CMakeLists.txt shares. Files are found by their folder: adding one needs no change here.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
# One optimised build serves playing, testing and measuring.
set(CMAKE_CXX_FLAGS_RELEASE "-O1 -gline-tables-only")
# ccache sees through precompiled headers only when they carry no time stamp.
string(APPEND CMAKE_CXX_FLAGS " -Wall -Wextra -Wno-missing-field-initializers -Xclang -fno-pch-timestamp")
add_link_options(-fuse-ld=lld)
# Qt's words "signals", "slots" and "emit" are ordinary names here; write Q_SIGNALS and Q_EMIT.
add_compile_definitions(QT_NO_KEYWORDS)

option(TOLVAR_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
if(TOLVAR_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()

find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
    set(CMAKE_CXX_COMPILER_LAUNCHER env
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime,locale
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1 ${CCACHE})
endif()
# Qt's tools write their files in an order of chance otherwise, and no compiled template is found in the cache again. The
# order also follows where things lie in memory: worktrees share the cache when their paths are equally long.
execute_process(COMMAND setarch -R true RESULT_VARIABLE moves ERROR_QUIET)
if(moves EQUAL 0)
    set(still "setarch -R ")
endif()
set_property(GLOBAL PROPERTY RULE_LAUNCH_CUSTOM "${still}env QT_HASH_SEED=0")
# CMake also names the header with its full path, by which ccache would tell one worktree from another.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
# The header itself remembers where its parts stand, so each worktree makes its own; the compiler passes over the seed.
string(MD5 worktree ${CMAKE_SOURCE_DIR})
list(APPEND CMAKE_CXX_COMPILE_OPTIONS_CREATE_PCH -frandom-seed=${worktree})

# Moc does not notice headers that a later configuration adds, unless its time stamp goes.
function(tolvar_refresh_moc name sources)
    set(known ${CMAKE_CURRENT_BINARY_DIR}/${name}_sources.txt)
    set(before "")
    if(EXISTS ${known})
        file(READ ${known} before)
    endif()
    if(NOT before STREQUAL "${sources}")
        file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
        file(WRITE ${known} "${sources}")
    endif()
endfunction()

# tolvar_sources(result [folder])
function(tolvar_sources result)
    set(top ${CMAKE_CURRENT_SOURCE_DIR}/${ARGN})
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${top}/*.h ${top}/*.cpp)
    list(FILTER found EXCLUDE REGEX "/main\\.cpp$")
    set(${result} ${found} PARENT_SCOPE)
endfunction()

# tolvar_library(name [OBJECT] [FOLDER folder] [QML Uri] [LINK targets...])
# A static library, or plain objects, of everything below this folder, or below one in it. With QML, its .qml files and
# QML_ELEMENT classes form that module.
function(tolvar_library name)
    cmake_parse_arguments(arg "OBJECT" "FOLDER;QML" "LINK" ${ARGN})
    tolvar_sources(sources ${arg_FOLDER})
    if(NOT sources MATCHES "\\.cpp")
        # Headers alone: nothing to compile yet.
        file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/${name}_empty.cpp "// Headers alone.\n")
        list(APPEND sources ${CMAKE_CURRENT_BINARY_DIR}/${name}_empty.cpp)
    endif()
    tolvar_refresh_moc(${name} "${sources}")
    if(arg_OBJECT)
        add_library(${name} OBJECT ${sources})
    elseif(NOT arg_QML)
        add_library(${name} STATIC ${sources})
    else()
        qt_add_library(${name} STATIC)
        file(GLOB_RECURSE templates RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS
            ${CMAKE_CURRENT_SOURCE_DIR}/${arg_FOLDER}/*.qml)
        list(FILTER templates EXCLUDE REGEX "^gallery/")
        foreach(template ${templates})
            file(STRINGS ${template} singleton REGEX "^pragma Singleton")
            if(singleton)
                set_source_files_properties(${template} PROPERTIES QT_QML_SINGLETON_TYPE TRUE)
            endif()
        endforeach()
        set(modules QtQuick)
        if(NOT arg_QML STREQUAL "Engine")
            list(APPEND modules Engine)
        endif()
        if(arg_QML MATCHES "^Screens")
            list(APPEND modules Foundation)
        endif()
        if(arg_QML MATCHES "^Screens" AND NOT arg_QML STREQUAL "Screens.Common")
            list(APPEND modules Screens.Common)
        endif()
        qt_add_qml_module(${name} URI ${arg_QML} VERSION 1.0 NO_PLUGIN DEPENDENCIES ${modules}
            SOURCES ${sources} QML_FILES ${templates})
        # A compiled template takes half a second, almost all of it for the headers that each of them begins with.
        set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 12)
        set_source_files_properties(${sources} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
        # The generated registration includes each header by its bare name.
        set(folders)
        foreach(source ${sources})
            get_filename_component(folder ${source} DIRECTORY)
            list(APPEND folders ${folder})
        endforeach()
        list(REMOVE_DUPLICATES folders)
        target_include_directories(${name} PRIVATE ${folders})
    endif()
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${arg_LINK})
    tolvar_precompile(${name})
endfunction()

# What almost every file above the engine begins with, and what the player's side of the game adds to it. All of them are
# compiled again when one of these changes, so only what has settled belongs here.
set(TOLVAR_SHARED_HEADERS engine/container/Wire.h engine/elements/ImageElement.h engine/elements/TextElement.h
    engine/json/CommonJson.h engine/motion/Tween.h engine/preferences/IPreferences.h engine/random/Random.h
    engine/tasks/Combine.h engine/tasks/SingleFlight.h)
set(TOLVAR_GAME_HEADERS ${TOLVAR_SHARED_HEADERS} engine/audio/AudioClip.h foundation/screens/PresenterBase.h
    server/config/ConfigService.h server/payments/PaidCalls.h)

# The headers of this project that the given ones bring, themselves among them.
function(tolvar_included result)
    set(known)
    set(open ${ARGN})
    while(open)
        list(POP_FRONT open header)
        if(NOT header IN_LIST known)
            list(APPEND known ${header})
            file(STRINGS ${CMAKE_SOURCE_DIR}/${header} lines REGEX "^#include \"")
            list(TRANSFORM lines REPLACE "^#include \"(.*)\".*" "\\1")
            list(APPEND open ${lines})
        endif()
    endwhile()
    set(${result} ${known} PARENT_SCOPE)
endfunction()

# tolvar_precompiled(name headers...): a target that only makes a precompiled header, for others to share.
function(tolvar_precompiled name)
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp "")
    add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
    set_target_properties(${name} PROPERTIES AUTOMOC OFF)
    target_link_libraries(${name} PRIVATE engine)
    tolvar_make_header(${name} ${ARGN})
endfunction()

function(tolvar_precompile name)
    if(name STREQUAL "engine")
        tolvar_make_header(engine)
    elseif(name MATCHES "^localserver")
        target_precompile_headers(${name} REUSE_FROM json_headers)
    elseif(name MATCHES "^(simulation|foundation|server)$")
        target_precompile_headers(${name} REUSE_FROM shared_headers)
    else()
        target_precompile_headers(${name} REUSE_FROM game_headers)
    endif()
endfunction()

function(tolvar_make_header name)
    set(headers <QString> <QObject> <nlohmann/json.hpp> <algorithm> <coroutine> <functional> <map> <memory> <optional>
        <ranges> <string> <unordered_map> <vector>)
    set(version "clang ${CMAKE_CXX_COMPILER_VERSION}, Qt ${Qt6_VERSION}, json ${nlohmann_json_VERSION}, 3")
    set(own ${ARGN})
    list(FILTER own EXCLUDE REGEX "^<")
    tolvar_included(included ${own})
    foreach(header ${included})
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${header})
        file(MD5 ${CMAKE_SOURCE_DIR}/${header} content)
        string(APPEND version "\n${header} ${content}")
    endforeach()
    set(others ${ARGN})
    list(FILTER others INCLUDE REGEX "^<")
    list(TRANSFORM own REPLACE "(.+)" "<\\1>")
    list(APPEND headers ${others} ${own})
    target_precompile_headers(${name} PRIVATE ${headers})
    # The same headers give files that differ in a few bytes; ccache goes by this text instead, so that a new worktree is
    # built in a moment.
    file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.pch.sum CONTENT "${version}")
endfunction()

# Qt puts templates and resources into targets of their own, in which moc would find nothing to do, hundreds of times.
function(tolvar_spare_moc folder)
    get_property(targets DIRECTORY ${folder} PROPERTY BUILDSYSTEM_TARGETS)
    list(FILTER targets INCLUDE REGEX "_(qmlcache|resources_[0-9]+)$")
    if(targets)
        set_target_properties(${targets} PROPERTIES AUTOMOC OFF)
    endif()
    get_property(below DIRECTORY ${folder} PROPERTY SUBDIRECTORIES)
    foreach(one ${below})
        tolvar_spare_moc(${one})
    endforeach()
endfunction()

# tolvar_tests(name [LINK targets...]): one test program of everything below this folder.
function(tolvar_tests name)
    cmake_parse_arguments(arg "" "" "LINK" ${ARGN})
    tolvar_sources(sources)
    if(NOT sources MATCHES "\\.cpp")
        return()
    endif()
    tolvar_refresh_moc(${name} "${sources}")
    add_executable(${name} ${sources} ${CMAKE_SOURCE_DIR}/tests/main.cpp)
    target_link_libraries(${name} PRIVATE Qt6::Test GTest::gtest GTest::gmock ${arg_LINK})
    # Seen from the test program, which starts in its own folder: a full path would keep worktrees from sharing the cache.
    target_compile_definitions(${name} PRIVATE TOLVAR_PICTURES="../../pictures" TOLVAR_SOURCE="../../.."
        TOLVAR_SERVER="../../localserver/localserver")
    tolvar_precompile(${name})
    include(GoogleTest)
    # What each thread keeps of freed memory would count as held, and there are more threads on a busy machine.
    gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 240 ENVIRONMENT "QT_QPA_PLATFORM=offscreen"
                         ENVIRONMENT_MODIFICATION "GLIBC_TUNABLES=set:glibc.malloc.tcache_count=0")
endfunction()

# tolvar_make_files(OUT script sources...): runs a Node script that makes files in the folder OUT, at configure time and only
# when the script, a source or an npm package has changed.
function(tolvar_make_files out script)
    set(sources ${script} ${ARGN} ${CMAKE_SOURCE_DIR}/package-lock.json)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${sources})
    foreach(source ${sources})
        get_filename_component(source ${source} ABSOLUTE)
        if(${source} IS_NEWER_THAN ${out}/stamp) # also when there is no stamp yet
            file(MAKE_DIRECTORY ${out})
            execute_process(COMMAND ${NODE} ${CMAKE_CURRENT_SOURCE_DIR}/${script} ${out} COMMAND_ERROR_IS_FATAL ANY)
            file(TOUCH ${out}/stamp)
            return()
        endif()
    endforeach()
endfunction()
