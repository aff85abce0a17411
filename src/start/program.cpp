#include "start/program.h"

#include "engine/scene/input.h"
#include "engine/scene/resources.h"
#include "engine/stage/stage.h"
#include "engine/stage/widgets.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/game_loader.h"
#include "start/war_for_europe.h"

#include <SDL_messagebox.h>
#include <filesystem>

namespace {
void mountPackages(const std::vector<std::string>& arguments)
{
    bool named = false;
    for (std::size_t i = 0; i + 1 < arguments.size(); ++i)
        if (arguments[i] == "--package") Resources::mount(arguments[i + 1]), named = true;
    if (!named) Resources::mount(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "package");
}

// ---------------------------------------------------------------- the end of a game that can't go on
struct Message {
    std::string heading, text;
};
Message messageOf(const std::exception& error)
{
    const Tongue::Failure& words = Language::spoken().failure;
    if (dynamic_cast<const zem::Common::AlreadyRunning*>(&error)) return {words.running, words.otherWindow};
    const std::string log = Global::mWritePath.empty() ? "" : "\n\n" + (words.log + Global::mWritePath) + "log.txt";
    return {words.heading, error.what() + log};
}

Steps closeOnBackKey()
{
    while (!Input::backPressed) co_await nextFrame();
    World::askToQuit();
}

void showInWindow(Stage& stage, const Message& message)
{
    World::clear();
    Node::make("camera").add<Camera>().background = Color::bytes(58, 36, 24);
    Node& sheet = Template::of("failure", R"(<template><node name="failure"><Canvas/>
        <node name="desk" anchor="fill"><Image picture="UI/theme/desk"/></node>
        <node name="heading" at="0,110" size="840,50"><Text size="28" font="title" align="center" color="#f6e3b0"/></node>
        <node name="error" at="0,5" size="840,150"><Text size="17" align="center" color="#f6e3b0" fit="true"/></node>
        <node name="close" at="0,-115" size="160,46"><Image picture="UI/theme/button" catches="true"/><Button/>
          <node name="text" anchor="fill"><Text size="16" font="title" align="center" color="#f8e7b8" catches="true"/></node></node>
        </node></template>)")
                      ->make();
    sheet.the<Text>("heading").setText(message.heading);
    sheet.the<Text>("error").setText(message.text);
    sheet.the<Text>("close/text").setText(Language::spoken().failure.close);
    auto& close = sheet.the<Button>("close");
    close.clicked.add(close, [] { World::askToQuit(); });
    close.run(closeOnBackKey());
    stage.run();
}

void show(Stage* stage, const Message& message)
{
    try {
        if (stage) return showInWindow(*stage, message);
    } catch (const std::exception& another) {
        logError("{}", another.what());
    }
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, message.heading.c_str(), message.text.c_str(), nullptr);
}
}

int playGame(const std::vector<std::string>& arguments)
{
    setLogLevel(LogLevel::warning);
    std::unique_ptr<Stage> stage;
    try {
        mountPackages(arguments);
        stage = std::make_unique<Stage>(Stage::Options());
        Global::m_initBattleMode = prepareWarForEurope;
        loadScene("UIScene");
        stage->run();
        World::clear();
        return 0;
    } catch (const std::exception& error) {
        logError("{}", errorText());
        show(stage.get(), messageOf(error));
        return 1;
    }
}
