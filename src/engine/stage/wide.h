#pragma once
// Before a plain loop over many pixels that the compiler can make wide. On PCs it makes it twice, and the program takes the version that the
// processor knows.
#if defined(__x86_64__) && defined(__gnu_linux__) && !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)
#define WIDE __attribute__((target_clones("arch=x86-64-v3", "default")))
#else
#define WIDE
#endif
