// Linked into every program of the sanitize build.

// What system libraries keep for as long as the program runs; the graphics driver is unloaded by then.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\n"
           "leak:<unknown module>\n";
}

// Freed memory that is held back counts as in use, which would spoil what tests say about memory.
extern "C" const char* __asan_default_options() {
    return "quarantine_size_mb=8";
}
