# Warnings are errors up to clang 19. Later versions may warn about more, which must not keep anybody from playing.
add_library(common INTERFACE)
target_include_directories(common INTERFACE ${CMAKE_SOURCE_DIR})
target_compile_options(common INTERFACE
  -Wall -Wextra $<$<VERSION_LESS:$<CXX_COMPILER_VERSION>,20>:-Werror>
  -Wno-deprecated-declarations      # std::stable_sort counts as deprecated with this standard library
  -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
target_link_options(common INTERFACE -fuse-ld=lld)

# One compiler cache serves every work tree. It has a store of its own, unless the environment names one, so that its
# size does not touch other projects. It takes the included files from what the compiler writes for ninja: asking the
# preprocessor too costs 0.1 s a file. A work tree whose path has a space does without the cache: ccache would give that
# path to other work trees, which would then miss changes of their own headers.
find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_SOURCE_DIR MATCHES " ")
  if(NOT DEFINED ENV{CCACHE_DIR})
    set(store CCACHE_DIR=$ENV{HOME}/.cache/tallowick-ccache CCACHE_MAXSIZE=10G)
  endif()
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
    ${store} CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 ${CCACHE})
endif()
