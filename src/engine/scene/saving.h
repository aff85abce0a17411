#pragma once
// Saving without waiting for the disk, which takes longer than a frame has.
#include "bytes.h"

#include <string>

namespace engine {

// As saveFile() does it, in a thread of its own and in the order of the calls; of a file's contents the newest counts. The functions of
// files.h wait for a file that is still on its way; whoever looks at it in another manner calls finishSaving() before.
void saveFileSoon(std::string path, Bytes bytes);
// True when the disk has it.
bool finishSaving(const std::string& path);
// All files, with a last try for what the disk didn't take: before their folder goes. The end of the program does it, too.
void finishSaving();

// What the disk doesn't take is kept, and is the file's contents for whoever asks here or in files.h, until it does.
[[nodiscard]] bool fileExists(const std::string& path);
void removeFile(const std::string& path); // one that is missing, or stays, is no error
void saveAgain();                         // now and then, until there is room
[[nodiscard]] bool isUnsaved();           // whether there is any: it is lost when the program ends

}
