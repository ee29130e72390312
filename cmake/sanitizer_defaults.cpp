// Linked into every program that is built with sanitizers.

// Leaks to ignore: memory that system libraries keep until the program ends. The graphics driver has no name
// by then, since it is already unloaded.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\n"
           "leak:<unknown module>\n";
}

// Keeps the quarantine of freed memory small, since it counts as used and would distort memory tests. The
// order of libraries isn't checked, since one of the tests preloads a library of its own.
// Thread-local variables of libraries that are loaded later, such as the graphics driver, aren't searched for
// pointers, since GCC 12 misreads where glibc keeps them, and then the search for leaks sometimes crashes.
extern "C" const char* __asan_default_options() {
    return "quarantine_size_mb=8:verify_asan_link_order=0:intercept_tls_get_addr=0";
}

// Ends the program at the first undefined behaviour, since a test would otherwise pass.
extern "C" const char* __ubsan_default_options() {
    return "halt_on_error=1:print_stacktrace=1";
}

// Ignores what happens inside system libraries: the sanitizer doesn't see how they lock their data.
extern "C" const char* __tsan_default_options() {
    return "ignore_noninstrumented_modules=1";
}
