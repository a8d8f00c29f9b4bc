# What is made of all files below a folder has to be made anew when one of them is gone, and what was made of
# that one alone has to go, too. Ninja sees to neither.

# Finds files, and ends with a list of their names, which is newer than what was made of the others.
function(find_files name)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${ARGN})
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/lists/${name} CONTENT "${files}\n" @ONLY)
  set(${name} ${files} ${CMAKE_BINARY_DIR}/lists/${name} PARENT_SCOPE)
endfunction()

# Removes from a folder of the build what isn't made any more.
function(keep_only folder)
  file(GLOB gone ${folder}/*)
  list(REMOVE_ITEM gone ${ARGN})
  if(gone)
    file(REMOVE ${gone})
  endif()
endfunction()
