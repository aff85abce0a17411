#include "drive/plan.h"

#include "board/battle_records.h"
#include "data/game_config_data.h"
#include "data/game_xml_loader.h"
#include "driver/script.h"
#include "engine/scene/xml.h"
#include "foundation/text.h"

#include <sstream>

using C = GameConfigData;

namespace {
class Plan {
public:
    Plan(const std::string& board, const std::string& file) : level_(LevelFile::read(Resources::bytes(file)))
    {
        const XmlFile text(board);
        const pugi::xml_node node = text.root().first_child();
        const pugi::xml_node logic = node.child("BoardLogic");
        width = text.get<int>(logic, "mtileNum_W"), height = text.get<int>(logic, "mtileNum_H");
        style_ = text.get<std::string>(logic, "buildings");
        for (const auto& [camp, levels] : C::mLevelDatasCamp)
            for (const LevelData& l : levels) flips_ |= l.mPrefab == board && l.mPlayerUnitFlipX;
        Sprite& ground = Node::make("ground").add<Sprite>();
        ground.setPicture(node.child("node").child("Sprite").attribute("picture").value());
        ground.setLayer("Background");
    }

    void draw()
    {
        for (const LevelPiece& p : level_.pieces) piece(p);
        for (const GameTaskRecord& task : level_.m_GameTask)
            targets(task.targets, task.tiles, fmt::format("main, {} rounds", task.m_TurnNum));
        for (const BranchTaskRecord& task : level_.mBranchTask) targets(task.targets, task.tiles, fmt::format("side {}", task.mIdx));
        int number = 0;
        for (const EventRecord& event : level_.events) {
            const std::string name = fmt::format("event {}", ++number);
            targets(event.targets, event.m_TriggerType == 1 ? std::vector{event.mTileId} : std::vector<int>{}, name);
            for (const GameEventRecord& a : event.m_eventData)
                if (a.m_piecesIdx >= 0)
                    figure(a.m_piecesIdx, a.m_CountryIdx, a.mTargetTileId, .55f), note(a.mTargetTileId, name, "#ffe9a8");
        }
    }

    int width = 0, height = 0;

private:
    [[nodiscard]] Vec3 at(int tile) const
    {
        const int row = tile / 1000, column = tile % 1000;
        return {.55f * (float(column) + float(row % 2) / 2 - float(width - 1) / 2), .48f * (float(height - 1) / 2 - float(row)),
                -1 + .01f * float(height - row)};
    }
    [[nodiscard]] int side(int country) const
    {
        const auto place = std::size_t(std::ranges::find(level_.mCountries, country) - level_.mCountries.begin());
        return place < level_.mCountrySide.size() ? level_.mCountrySide[place] : -1;
    }
    Sprite& sprite(int tile, const std::string& picture, Vec3 off, Vec2 size = {})
    {
        Node& made = Node::make("sign");
        made.setPosition(at(tile) + off);
        Sprite& s = made.add<Sprite>();
        s.setPicture(picture);
        if (size.x > 0) s.setSize(size);
        return s;
    }
    void note(int tile, const std::string& text, const char* color)
    {
        Node& made = Node::make("note");
        made.setPosition(at(tile) + Vec3{0, -.1f - .11f * float(notes_[tile]++), -3});
        WorldText& t = made.add<WorldText>();
        t.setText(text);
        t.size = 10, t.bold = true, t.outline = {.1f, .05f, .05f, 1};
        Color c;
        if (engine::parse(color, c)) t.setColor(c);
    }
    void owner(int tile, int country)
    {
        constexpr std::array colors{"#2e6fd0", "#d04028", "#50a050"};
        Color c;
        if (engine::parse(colors[std::size_t(std::clamp(side(country), 0, 2))], c))
            sprite(tile, "UI/theme/ring", {0, -.1f, .3f}, {.4f, .24f}).setColor(c);
        sprite(tile, C::mCountryConfig.at(country).mFlagTexture, {-.2f, .12f, -1}, {.14f, .1f});
    }
    void figure(int type, int country, int tile, float alpha)
    {
        Node& made = Node::make("figure");
        made.setPosition(at(tile) + Vec3{0, -.08f, 0});
        if ((side(country) == 0) == flips_) made.setScale({-1, 1});
        Figure& f = made.add<Figure>();
        f.setSource(C::mPiecesConfig.at(type).mSpine);
        f.play("standby");
        f.setAlpha(alpha);
        owner(tile, country);
    }
    void piece(const LevelPiece& p)
    {
        const PiecesConfig& config = C::mPiecesConfig.at(p.type);
        const std::string& name = config.mPrefabPath;
        if (name.starts_with("p_mark_")) return note(p.tile, name.substr(7), "#a8f0ff");
        if (C::isPieceTypeOf(pieces_type_Map, config)) return;
        if (!config.mSpine.empty()) {
            figure(p.type, p.piece.country, p.tile, 1);
            std::string text = p.piece.aiName;
            if (p.piece.rank) text += fmt::format(" {}", p.piece.rank);
            if (p.piece.generalId >= 0) text += " " + C::mGeneralDatas.at(p.piece.generalId)->m_name;
            return note(p.tile, text, p.piece.isPlayerAi ? "#c8ffb0" : "#ffffff");
        }
        const bool many = name == "village" || name == "town" || name == "city" || name == "capital";
        const bool snow = style_.ends_with("_snow") && (name == "harbour" || name == "depot");
        sprite(p.tile, many ? "Board/" + style_ + "/" + name : "Board/" + name + (snow ? "_snow" : ""), {0, .08f, .4f})
            .setPicture(many ? "Board/" + style_ + "/" + name : "Board/" + name + (snow ? "_snow" : ""),
                        many ? (p.tile / 1000 + p.tile % 1000) % 4 : 0);
        if (p.piece.country >= 0) owner(p.tile, p.piece.country);
        if (p.piece.product)
            note(p.tile, fmt::format("raises {} every {}", p.piece.product->mCountryProudctId[0].mProductId, p.piece.product->mRoundDelta),
                 "#ffffff");
    }
    void targets(const std::vector<int>& guids, const std::vector<int>& tiles, const std::string& text)
    {
        for (const LevelPiece& p : level_.pieces)
            if (std::ranges::find(guids, p.piece.guid) != guids.end()) note(p.tile, text, "#ffe9a8");
        for (const int tile : tiles) note(tile, text, "#ffe9a8");
    }

    LevelFile level_;
    bool flips_ = false; // the player looks to the left
    std::string style_;
    std::map<int, int> notes_; // how many stand on a tile
};

void plan(Driver& driver, const std::string& rest)
{
    std::string name, number, file;
    std::istringstream(rest) >> name >> number >> file;
    Language::init(Platform::systemLanguage());
    if (!Msg::IsInit()) Msg::init("xmlData/msg_" + Language::getLanguageCode()), GameXmlLoader::loadAll();
    Plan plan((name.starts_with("Level_") ? "MissionLevel/" : "MissionLevel/battleMode/") + name, name + "_" + number);
    Camera& camera = Node::make("Main Camera").add<Camera>();
    camera.setSize(.24f * float(plan.height) + .3f);
    driver.resize(100 * int(.55f * float(plan.width) + 1), int(200 * camera.size()));
    plan.draw();
    driver.wait(.2);
    driver.savePicture(file);
    World::clear();
}
}

void addPlan()
{
    addCommand("plan", [](Driver& driver, const std::string& rest, std::ostream&) { plan(driver, rest); });
}
