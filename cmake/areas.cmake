# An area is one folder below src/: a library of its own that sees the headers of the areas it names, and no others.
#   area(engine USES core LIBRARIES PkgConfig::sdl2)
# Headers are included as "core/value.h"; a link per area makes exactly that path visible.
function(area name)
  area_group(${name} FOLDERS ${name} ${ARGN})
endfunction()

# Folders that call each other both ways are one library: each sees the headers of all.
#   area_group(game_folders FOLDERS items inventory player USES core engine)
function(area_group name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "FOLDERS;USES;LIBRARIES;PRIVATE_LIBRARIES")
  set(headers ${CMAKE_BINARY_DIR}/headers/${name})
  file(MAKE_DIRECTORY ${headers})
  set(sources)
  foreach(folder ${arg_FOLDERS})
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
    list(APPEND sources ${found})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${folder} ${headers}/${folder} SYMBOLIC)
  endforeach()
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${headers})
  target_link_libraries(${name} PUBLIC ${arg_USES} ${arg_LIBRARIES} PRIVATE ${arg_PRIVATE_LIBRARIES})
endfunction()

# The tests of one area: tests/NAME/*.cpp become the program test_NAME and the group NAME of ./check.
function(area_tests name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
  add_executable(test_${name} ${sources})
  target_include_directories(test_${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  # Folders of the game are tested one by one, and linked as a whole.
  target_link_libraries(test_${name} PRIVATE $<IF:$<TARGET_EXISTS:${name}>,${name},running_game> ${arg_USES})
  target_compile_definitions(test_${name} PRIVATE SOURCE_ROOT="${CMAKE_SOURCE_DIR}")
  add_test(NAME ${name} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}/content)
endfunction()

# The benchmarks of one subject: bench/NAME.cpp becomes the program bench_NAME, run by ./measure NAME.
function(benchmark name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES")
  add_executable(bench_${name} ${CMAKE_SOURCE_DIR}/bench/${name}.cpp)
  target_include_directories(bench_${name} PRIVATE ${CMAKE_SOURCE_DIR}/bench)
  target_link_libraries(bench_${name} PRIVATE ${arg_USES})
  target_compile_definitions(bench_${name} PRIVATE SOURCE_ROOT="${CMAKE_SOURCE_DIR}")
endfunction()
