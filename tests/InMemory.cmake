# ctest runs this first. Each save waits for the disk, so what the tests write stays in memory, where there is room: in a
# folder for each user, as nobody else can write to root's.
string(REPLACE / . name ${CMAKE_CURRENT_LIST_DIR})
execute_process(OUTPUT_VARIABLE folder OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET COMMAND sh -c [[
    folder=/dev/shm/tests$(id -u)$0
    [ $(df --output=avail --block-size=1M /dev/shm | tail -1) -gt 2000 ] && mkdir -p "$folder" &&
    find "$folder" -mindepth 1 -maxdepth 1 -mmin +60 -exec rm -r {} + &&  # what killed tests left behind
    echo "$folder"]] ${name})
if(folder)
    set(ENV{TMPDIR} ${folder})
endif()

# Simulated lives free whole saves at once. The C library would give that memory back, only to ask for it again.
set(ENV{MALLOC_TOP_PAD_} 16000000)
