# ctest reads this file first. It lets the tests write to memory instead of the disk, for which each save would wait.
# Each user has a folder there, since one that root has made could not be written by anybody else.
string(REPLACE / . name ${CMAKE_CURRENT_LIST_DIR})
execute_process(OUTPUT_VARIABLE folder OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET COMMAND sh -c [[
    folder=/dev/shm/tests$(id -u)$0
    [ $(df --output=avail --block-size=1M /dev/shm | tail -1) -gt 2000 ] && mkdir -p "$folder" &&
    find "$folder" -mindepth 1 -maxdepth 1 -mmin +60 -exec rm -r {} + &&  # tests that were killed left their files
    echo "$folder"]] ${name})
if(folder)
    set(ENV{TMPDIR} ${folder})
endif()

# Keeps 16 MB of freed memory. Some tests free whole saved games and load the next ones; the C library would return that
# memory to the system each time, and request it again.
set(ENV{MALLOC_TOP_PAD_} 16000000)
