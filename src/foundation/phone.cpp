#include "foundation/phone.h"

#include "engine/scene/world.h"
#include "engine/services/desktop.h"
#include "foundation/iphone.h"
#include "foundation/platform.h"
#include "foundation/release_setting.h"

namespace zem::Common {

namespace {
IOSBrige* iphone() { return Platform::likeAndroid() ? nullptr : IOSBrige::s_instance.get(); }
}

void mobileMethd::copyTextToClipboar(const std::string& txt)
{
    if (Platform::likeAndroid()) return engine::copyToClipboard(txt);
    if (auto* phone = iphone()) phone->requestCopyText(txt);
}

void mobileMethd::Rate()
{
    if (Platform::likeAndroid()) return openApp(engine::Program::id);
    if (auto* phone = iphone()) phone->requestRate();
}

void mobileMethd::openApp(const std::string& package)
{
    if (Platform::likeAndroid()) openStore(package);
}

void mobileMethd::showProgress()
{
    if (auto* phone = iphone()) phone->requestshowProgress("loading...");
}

void mobileMethd::DisProgress()
{
    if (auto* phone = iphone()) phone->requestDisProgress();
}

void mobileMethd::ExitGameImmediately()
{
    if (Platform::likeAndroid()) engine::World::askToQuit();
}

}
