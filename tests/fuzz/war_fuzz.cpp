// Saved wars. What can't be read is set aside; with what can be read the war goes on, and stays the same when it is saved and read again.
#include "ai/war/ai_manage.h"
#include "battlemode/europe.h"
#include "fuzz.h"

namespace {
struct Wars : Europe {
    Wars()
    {
        game.mAiManage = std::make_unique<AiManage>(game);
        begin();
        for (int turn = 0; turn < 6; ++turn) {
            const Bytes bytes = WarFile::write(game);
            good.emplace_back(bytes.begin(), bytes.end());
            game.playerEndTurn();
        }
    }

    void read(const std::string& text)
    {
        engine::writeFile(WarFile::path(game), text);
        if (!game.resumeGame()) return void(std::filesystem::remove(std::exchange(game.mBrokenFile, "")));
        const Bytes once = WarFile::write(game);
        game.goOnWith(WarFile::read(game, once));
        if (WarFile::write(game) != once) throw std::runtime_error("it is not the same when it was saved and read");
        game.onGameUILoadedAndAnimFinish();
        for (const auto& legion : game.getLegionsByCountryId(game.mPlayerCountryId))
            for (const int next : game.canMoveCitys(legion->mCityId)) game.onLegionOrdered(legion, next);
        game.playerEndTurn();
    }
    std::vector<std::string> good;
};
}

int main(int count, char** arguments)
{
    engine::setLogLevel(LogLevel(3));
    Wars wars;
    return fuzz(count, arguments, {{"wars", wars.good, [&wars](const std::string& text) { wars.read(text); }}});
}
