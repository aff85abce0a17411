#include "folders.h"

const char* const PACKAGE_FOLDER = PROJECT_FOLDER "/build/package";
const char* const SOURCE_FOLDER = PROJECT_FOLDER;
