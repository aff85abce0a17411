#include "profile/passing_folder.h"

#include "engine/scene/files.h"
#include "engine/scene/saving.h"
#include "foundation/global.h"
#include "foundation/platform.h"
#include "profile/own_server.h"

#include <cstdlib>

PassingFolder::PassingFolder()
{
    if (!std::getenv("MARSHAL_DATA")) {
        folder_ = engine::newFolder();
        ::setenv("MARSHAL_DATA", (folder_ / "data").c_str(), 1);
    }
    zem::Global::mWritePath = Platform::dataFolder() + "/";
}

PassingFolder::~PassingFolder()
{
    OwnServer::stop(); // its folder lies beside
    engine::finishSaving();
    std::error_code ignored;
    if (!folder_.empty()) std::filesystem::remove_all(folder_, ignored);
}
