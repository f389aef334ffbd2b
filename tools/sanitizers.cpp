// How the sanitizers of the everyday build behave, wherever it is started from.

// Graphics drivers leak a little when they are unloaded, in places that can't be told apart.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }
