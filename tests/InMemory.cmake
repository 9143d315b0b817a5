# ctest reads this file before it runs the tests. It puts their files into memory, where no save has to wait for the
# disk. Each user has a folder, as nobody else could write into root's.
string(REPLACE / . name ${CMAKE_CURRENT_LIST_DIR})
execute_process(OUTPUT_VARIABLE folder OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET COMMAND sh -c [[
    folder=/dev/shm/tests$(id -u)$0
    [ $(df --output=avail --block-size=1M /dev/shm | tail -1) -gt 2000 ] && mkdir -p "$folder" &&
    find "$folder" -mindepth 1 -maxdepth 1 -mmin +60 -exec rm -r {} + &&  # left by tests that were killed
    echo "$folder"]] ${name})
if(folder)
    set(ENV{TMPDIR} ${folder})
endif()

# Some tests free whole saved games and load the next ones. Without this, the C library would return the memory to the
# system each time, and request it again.
set(ENV{MALLOC_TOP_PAD_} 16000000)
