# ctest runs this first. Each save waits for the disk, so what the tests write stays in memory, where there is room.
string(REPLACE / . name ${CMAKE_CURRENT_LIST_DIR})
set(folder /dev/shm/tests${name})
execute_process(RESULT_VARIABLE failed ERROR_QUIET COMMAND sh -c [[
    [ $(df --output=avail --block-size=1M /dev/shm | tail -1) -gt 2000 ] && mkdir -p "$0" &&
    find "$0" -mindepth 1 -maxdepth 1 -mmin +60 -exec rm -r {} +  # what killed tests left behind]] ${folder})
if(failed EQUAL 0)
    set(ENV{TMPDIR} ${folder})
endif()
