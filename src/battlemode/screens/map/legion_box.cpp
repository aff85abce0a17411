#include "battlemode/screens/map/legion_box.h"

#include "data/game_config_data.h"

REGISTER_COMPONENT(LegionBox)

LegionBox& LegionBox::make(Node& parent, const std::shared_ptr<Legion>& legion)
{
    auto& box = makeFrom("Prefabs/BattleMode/legion", &parent).the<LegionBox>();
    box.legion_ = legion;
    return box;
}

// ---------------------------------------------------------------- what it is
void LegionBox::showBest(const std::vector<int>& troops)
{
    const PiecesConfig* best = nullptr;
    for (const int type : troops)
        if (const PiecesConfig& kind = GameConfigData::mPiecesConfig.at(type); !best || kind.pieceBattleVal > best->pieceBattleVal)
            best = &kind;
    if (std::string figure = best ? best->mSpine : ""; figure != soldier_) {
        soldier_ = std::move(figure);
        figure_->setSource(soldier_);
    }
}

void LegionBox::fillAsBefore(const std::vector<int>& troops, float strength)
{
    showBest(troops);
    value_->setText(std::to_string(int(strength)));
    health_->node().setShown(false);
}

void LegionBox::fill(bool own)
{
    std::vector<int> troops;
    for (const auto& army : legion_->mArmies) troops.push_back(army->mPiecesId);
    showBest(troops);
    const std::string& flag = GameConfigData::mCountryConfig.at(legion_->mCountryId).mFlagTexture;
    plate_->setPicture(own ? "BattleMode/plate_own" : "BattleMode/plate");
    flag_->setPicture(flag + "_g");
    value_->setText(std::to_string(int(legion_->getLegionBattleVal())));
    diplomacy_->the<Sprite>().setPicture(flag + "_cif");
    const float health = legion_->getHpPercent();
    constexpr Vec2 whole{.54f, .028f};
    health_->node().setShown(health < 1);
    health_->setSize({whole.x * health, whole.y});
    const auto general = GameConfigData::mGeneralDatas.find(legion_->mFirstGeneral);
    head_->setPicture(general ? (*general)->battleModeIcon : "");
    fillArms(own);
}

void LegionBox::showWalls(int strength, bool own)
{
    walls_.node().setShown(strength > 0);
    walls_->setPicture(own ? "BattleMode/garrison_own" : "BattleMode/garrison");
    wallsValue_->setText(std::to_string(strength));
}

void LegionBox::fillArms(bool own)
{
    const auto kinds = legion_->getTypeList();
    for (int i = 0; i < troops_->childCount(); ++i) {
        Node& kind = *troops_->child(i);
        kind.setShown(i < int(kinds.size()));
        if (i >= int(kinds.size())) continue;
        kind.the<Sprite>("sign").setPicture(Legion::getTypeIcon(kinds[std::size_t(i)]) + (own ? "01" : "02"));
        kind.the<WorldText>("count").setText(std::to_string(legion_->getTypeConut(kinds[std::size_t(i)])));
    }
}

void LegionBox::showDetail(Detail detail)
{
    near_->setShown(detail == Detail::near);
    diplomacy_->setShown(detail == Detail::flag);
    for (Node* part : {&stand_.node(), &plate_.node(), &figure_.node()}) part->setShown(detail != Detail::flag);
}

void LegionBox::turnFrom(float city)
{
    const float side = city > node().position().x ? -1 : 1;
    head_.node().setLocalPosition({.43f * side, -.1f});
    troops_->setLocalPosition({side < 0 ? -.4f : .3f, .5f});
}

void LegionBox::popIn(float scale)
{
    node().setScale(0);
    scaleTo(node(), scale, .5).delay(.3).ease(Ease::OutBack);
}

// ---------------------------------------------------------------- on its way
void LegionBox::face(Vec2 direction)
{
    if (std::abs(direction.x) > .1f) figure_.node().setScale({direction.x < 0 ? -1.f : 1.f, 1});
}

std::string LegionBox::ship() const
{
    const std::string own = soldier_.substr(0, soldier_.find('_')) + "_frigate";
    return Resources::has(own) ? own : "Figures/neutral_frigate";
}

void LegionBox::sail(bool atSea)
{
    const std::string shown = atSea ? ship() : soldier_;
    if (figure_->source() == shown) return;
    figure_->setSource(shown);
    stand_->setPicture(atSea ? "UI/battle/unit_stand_sea" : "UI/battle/unit_stand");
    march();
}

void LegionBox::rest()
{
    sail(false);
    figure_->toSetupPose();
    figure_.node().setScale(1);
}

Steps LegionBox::fall()
{
    away = true;
    for (Node* part : {&*ready_, &*near_, &stand_.node(), &plate_.node()}) part->setShown(false);
    const Handle<Figure> figure(*figure_);
    co_await figure_->play("die").until();
    co_await seconds(.4);
    if (figure) co_await fadeTo(*figure, 0, .4);
    if (figure) destroy(node());
}
