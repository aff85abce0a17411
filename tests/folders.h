#pragma once
// Where this copy of the project lies, for tests and tools that read its files. Only one small source is compiled for the place, so
// that copies of the project share what the compiler has made of all others.
extern const char* const PACKAGE_FOLDER;
extern const char* const SOURCE_FOLDER;
