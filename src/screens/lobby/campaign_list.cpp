#include "screens/lobby/campaign_list.h"

#include "battlemode/bm_global.h"
#include "engine/scene/world.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"
#include "ui/word_picture.h"

#include <fmt/format.h>

REGISTER_COMPONENT(CampaignList)

namespace {
constexpr float titleHeight = 75, difficultyHeight = 50;
constexpr float inside = 0, outside = -250;
constexpr double change = .6; // seconds; those that come late wait so long for those that go
}

Node& CampaignList::entry(int number) const { return node().at("country" + std::to_string(number)); }
Node& CampaignList::mode(int number) const { return node().at("img_Mode" + std::to_string(number)); }

void CampaignList::onCreate()
{
    for (int i = 0; i < entries; ++i)
        entry(i).the<Button>().clicked.add(*this, [this, i] {
            if (realTime() >= opened_) campaign(i); // else it is a double tap, and he hasn't seen the others yet
        });
    for (int i = 0; i < 3; ++i) mode(i).the<Button>().clicked.add(*this, [this, i] { difficulty(i); });
}

// An entry appears as soon as there is something behind it.
bool CampaignList::offered(int number)
{
    switch (number) {
    case russia: return UIManager::hasView(int(View_Id::ui_russianGift));
    case conquest: return bool(Global::m_initBattleMode);
    case recommended: return UIManager::hasView(int(View_Id::ui_recommend));
    default: return true;
    }
}

void CampaignList::draw(int number)
{
    const std::string folder = wordPicture("missioncamp/missioncamp_");
    auto& picture = entry(number).the<Image>();
    if (number <= others) {
        const bool open = PlayerData::m_curOpenedCountry[std::size_t(number)];
        const int state = number == int(Global::m_curSelectCamp) ? 1 : open ? 2 : 3;
        picture.setPicture(fmt::format("{}country_{}", folder, 3 * number + state));
    } else if (number == russia)
        picture.setPicture(folder + "russian_3");
    else if (number == recommended)
        picture.setPicture(folder + "recommend_1");
    else if (number == conquest)
        picture.setPicture(folder + (BMGlobal::isCanOpenBattleMode() ? "zizoreded_1" : "zizoreded_3"));
}

void CampaignList::showMedals()
{
    const bool pays = !PlayerData::mTodayIsGetSequelReward && offered(recommended);
    for (const int i : {int(france), int(others), int(recommended)})
        entry(i).at("img_medal").setShown(pays && (i == recommended || i == int(Global::m_curSelectCamp)));
}

void CampaignList::lay(bool atOnce, bool late)
{
    for (Node* child : node().children()) stopTweens(*child); // one that waits would come in later all the same
    if (late) opened_ = realTime() + change;
    std::vector<Row> come;
    std::vector<Node*> go;
    float y = 0;
    for (int i = 0; i < entries; ++i) {
        draw(i);
        const bool here = offered(i) && (expanded || i == int(Global::m_curSelectCamp));
        if (here)
            come.push_back({&entry(i), -y}), y += titleHeight;
        else
            go.push_back(&entry(i));
        entry(i).setShown(offered(i));
    }
    for (int i = 0; i < 3; ++i) {
        const bool chosen = i == int(Global::m_diffMode);
        mode(i).the<Image>().setPicture(chosen ? "UI/common/missioncamp/missioncamp_bth_1" : "UI/common/missioncamp/missioncamp_bth_2");
        if (expanded)
            go.push_back(&mode(i));
        else
            come.push_back({&mode(i), -(y + difficultyHeight * float(i))});
    }
    showMedals();
    for (std::size_t i = 0; i < go.size(); ++i) moveAnchoredXTo(*go[go.size() - 1 - i], outside, .3 + .3 * double(i));
    for (std::size_t i = 0; i < come.size(); ++i) {
        Node& node = *come[i].node;
        const bool wasOutside = node.anchoredPosition().x <= outside + 1;
        if (atOnce || wasOutside)
            node.setAnchoredPosition({node.anchoredPosition().x, come[i].y});
        else
            moveAnchoredYTo(node, come[i].y, .5);
        Tween coming = moveAnchoredXTo(node, inside, .3 + .3 * double(i)).delay(late ? change : 0);
        if (i == 0) coming.then(*this, [this] { arrived(); });
    }
}

void CampaignList::leave()
{
    double after = 0;
    for (Node* child : node().children()) {
        stopTweens(*child);
        moveAnchoredXTo(*child, outside, .2).delay(after);
        after += .1;
    }
}
