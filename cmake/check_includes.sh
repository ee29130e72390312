#!/usr/bin/env bash
# Reports #includes that point up in the order of folders: check_includes.sh FOLDER_ORDER
# Each line of that file names a folder and the CMake file that lists it, from the bottom up.
grep -rnE --include=*.h --include=*.cpp --exclude-dir=build '^\s*#\s*include\s*"' | awk '
NR == FNR {
    position[$1] = NR
    list[$1] = $2
    for (folder = $1; sub("/[^/]*$", "", folder);)
        divided[folder]
    next
}

# Returns the listed folder of a file, or nothing for files outside the layers. A folder in which others are listed only
# stands for the files directly in it, so that no new folder is forgotten.
function folder_of(file,    own, folder) {
    own = folder = file
    sub("/[^/]*$", "", own)
    while (sub("/[^/]*$", "", folder)) {
        if (folder in position && (folder == own || !(folder in divided)))
            return folder
        if (folder in divided) {
            unlisted[own]
            return
        }
    }
}

{
    user = folder_of($1)
    used = folder_of($4)
    if (user && used && position[user] < position[used]) {
        place = list[user] == list[used] ? list[user] : "CMakeLists.txt"
        print $1 ":" $2 " includes " $4 ", but " place " lists " used " after " user "."
        ++wrong
    }
}

END {
    if (wrong)
        print "\nA folder includes only those listed before it. Move the type or function to the lower folder, or let that\n" \
            "folder raise an event, open the panel by its name, or call an interface. If the order itself should\n" \
            "change, edit FOLDERS in that CMake file.\n"
    for (folder in unlisted) {
        print "No layer lists " folder ". Add it to FOLDERS in the CMake file of its layer, after all that it includes."
        ++wrong
    }
    exit wrong > 0
}' "$1" FS='[:"]' - >&2
