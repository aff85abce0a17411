#pragma once
// Saving without waiting for the disk, which takes longer than a frame has.
#include "bytes.h"

#include <string>

namespace engine {

// As saveFile() does it, in a thread of its own and in the order of the calls; of a file's contents the newest counts. The functions of
// files.h wait for a file that is still on its way; whoever looks at it in another manner calls finishSaving() before.
void saveFileSoon(std::string path, Bytes bytes);
void finishSaving(const std::string& path);
void finishSaving(); // of all files: before their folder goes

}
