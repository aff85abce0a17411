#include "board/screens/shown_battle.h"

#include "board/screens/battle_pictures.h"
#include "board/screens/fills_view.h"
#include "foundation/audio_manager.h"
#include "foundation/main_camera.h"
#include "profile/player_data.h"
#include "units/screens/unit_look.h"

void ShownBattle::fog(Tile tile, bool covered, float seconds)
{
    fog_.cover(*tile, covered, double(seconds));
    for (const Unit& piece : {tile->mObjPiece, tile->mObjPiece2})
        if (UnitLook* look = piece ? UnitLook::of(*piece) : nullptr) look->sketch(covered);
}

void ShownBattle::grid(bool there)
{
    for (const Tile& tile : board_->tiles())
        if (auto* outline = tile->node().get<Sprite>()) outline->setAlpha(there);
}

// What the player could have done is behind him.
Steps ShownBattle::strike(Unit striker, Unit target, bool answered)
{
    ranges_.clear();
    return ShownUnits::strike(striker, target, answered);
}

void ShownBattle::ruins(Tile tile, bool there)
{
    Handle<Node>& shown = ruins_[tile->index()];
    if (!there) {
        if (shown.alive()) destroy(*shown);
        return;
    }
    if (shown.alive()) return;
    shown = makeFrom("Prefabs/ruinsFlag", &board_->node());
    shown->setPosition({tile->node().position().xy(), shown->localPosition().z});
}

void ShownBattle::animation(Tile tile, const std::string& template_)
{
    if (!Resources::has(template_)) return logError("{}: there is no such animation", template_);
    Node& shown = makeFrom(template_, &board_->node());
    if (shown.get<FillsView>()) // weather
        shown.setParent(&Camera::main()->node(), Node::Keep::local);
    else
        shown.setPosition({tile->node().position().xy(), shown.localPosition().z});
    Figure& figure = shown.the<Figure>();
    figure.onEvent().add(figure, [](const engine::AnimationEvent& event) {
        if (event.name == "sound") AudioManager::playAudio(event.text);
    });
    figure.play(std::string(figure.startAnimation())).onEnd = Callback<>(figure, [&shown] { destroy(shown); });
}

void ShownBattle::music(const std::string& clip)
{
    const std::string& piece = clip.empty() ? AudioManager::m_lastLoop : clip;
    if (!piece.empty()) AudioManager::playMusic(AudioManager::m_defaultPlayer, piece, true);
}

// ---------------------------------------------------------------- the battle opens
void ShownBattle::setCameraEdge()
{
    const Vec2 first = board_->tiles().front()->node().position().xy(), last = board_->tiles().back()->node().position().xy();
    const float w = board_->mtileW, h = board_->mtileH;
    const float right = board_->mtileNum_H % 2 ? w / 2 : w; // the last row may be a short one
    MianCamera::mInstance->setCameraEdge(first.x - w + .05f, last.x + right + w / 2 - .05f, last.y - h + .05f, first.y + h - .05f);
}

// The smoke that hides the board draws away.
Steps ShownBattle::opening()
{
    keepPicture(); // the board has had enough to do in this frame, its first
    setCameraEdge();
    grid(PlayerData::m_showGrid);
    goals_.show();
    [[maybe_unused]] const Loading rest = preparePictures(BattlePictures::neededBy(*board_)); // the first volley finds its smoke ready
    Node& camera = Camera::main()->node();
    makeFrom("Prefabs/sceneEffect/desk", &camera);
    const bool sea = std::ranges::all_of(board_->tiles(), [](const Tile& t) {
        const Unit ground = t->mObjPiece2 ? t->mObjPiece2 : t->mObjPiece;
        return ground && ground->getPieceType() == pieces_haiyang;
    });
    if (const std::string falling = board_->climate().falling; !falling.empty() && !sea)
        makeFrom("Prefabs/sceneEffect/" + falling, &camera);
    const Handle<Node> smoke = makeFrom("Prefabs/sceneEffect/kaichang", &camera);
    co_await smoke->the<Figure>().play("animation3").until();
    if (smoke.alive()) destroy(*smoke);
}
