#include "ui_item_get.h"

#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "profile/rewards.h"
#include "ui/coin_flight.h"
#include "ui/toast.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(ui_itemGet)

ui_itemGet* ui_itemGet::showRewards(const std::vector<Reward>& rewards, uiParam more)
{
    std::string types, ids, numbers;
    for (const Reward& r : rewards) {
        const char* sign = types.empty() ? "" : "|";
        types += sign + std::to_string(r.type);
        ids += sign + (r.id.empty() ? "-1" : r.id.substr(0, r.id.find('|'))); // a troop's may go on behind its unit
        numbers += sign + std::to_string(r.number);
    }
    return showDialog(more.setValue("rewardTypes", types).setValue("rewardIds", ids).setValue("rewardNums", numbers));
}

void ui_itemGet::showGains(std::vector<Reward> gains, const std::string& picture, Callback<> after)
{
    if (gains.empty()) return after();
    const auto general = std::ranges::find(gains, TYPE_GENERAL, &Reward::type);
    const auto first = general == gains.end() ? gains.begin() : general;
    const auto last = general == gains.end() ? first + std::min<std::ptrdiff_t>(3, gains.end() - first) : first + 1;
    const std::vector<Reward> now(first, last);
    gains.erase(first, last);
    uiParam bag;
    bag.setValue("closeEvent", Callback<>([gains, picture, after] { showGains(gains, picture, after); }));
    int id = -1;
    if (now.front().type == TYPE_GENERAL && parse(now.front().id, id))
        ui_getGeneral::showDialog(bag.setValue("generalId", id));
    else
        showRewards(now, picture.empty() ? bag : bag.setValue("iconPath", picture));
}

void ui_itemGet::onCreate() { Toast::waitFor(node()); }

void ui_itemGet::onStart()
{
    overlayAtWar();
    View::onStart();
    readBag();
    if (mIsEaster || mIsCelebreation) m_Canvas->setMode(Canvas::Mode::overlay);
    m_Canvas->setLayer("Effect");
    m_Canvas->setOrder(99);

    const std::string picture = m_paramSession.getValue("iconPath", "");
    for (int i = 0; i < m_itemPanel->childCount(); ++i) {
        Node& slot = *m_itemPanel->child(i);
        slot.setShown(i < int(rewards_.size()));
        if (slot.shownSelf()) showReward(slot, rewards_[std::size_t(i)], picture);
    }
    on(m_closeBtn, [this] { keyClose(); });
    popIn(*m_root, .35, Ease::OutBack);
    fadeBackdrop(true);
}

void ui_itemGet::readBag()
{
    const auto list = [this](const char* key) { return split(m_paramSession.getValue(key, ""), '|'); };
    const auto types = list("rewardTypes"), ids = list("rewardIds"), numbers = list("rewardNums");
    if (types.size() != ids.size() || types.size() != numbers.size())
        logError("Rewards with {} kinds, {} ids and {} amounts", types.size(), ids.size(), numbers.size());
    for (std::size_t i = 0; i < std::min({types.size(), ids.size(), numbers.size()}); ++i)
        if (int type = 0, number = 0; parse(types[i], type) && parse(numbers[i], number))
            rewards_.push_back({RewardType(type), ids[i], number});
    mCloseUa = m_paramSession.getValue("closeEvent", Callback<>());
    mIsEaster = m_paramSession.getValue("isEaster", false);
    mIsCelebreation = m_paramSession.getValue("isCelebreation", false);
}

void ui_itemGet::showReward(Node& slot, const Reward& reward, const std::string& picture)
{
    const bool counted = reward.type != TYPE_GENERAL && reward.type != TYPE_TROOP;
    slot.the<Text>("txt_name").setText((counted ? std::to_string(reward.number) : "") + Global::getItemName(reward.type, reward.id));
    auto& icon = slot.the<Image>("icon");
    const std::string own = Global::getItemIconPath(reward.type, reward.id);
    if (!picture.empty() || !own.empty()) icon.setPicture(picture.empty() ? own : picture);
    if (!picture.empty() || reward.type == TYPE_EGG || reward.type == TYPE_OakLeaves || reward.type == TYPE_GINGER_BREAD)
        icon.setNativeSize();
    if (reward.type == TYPE_GINGER_BREAD) icon.node().setScale(.8f);
    if ((reward.type == TYPE_MONEY || reward.type == TYPE_MEDAL) && !mIsEaster && !mIsCelebreation) flyCoins(slot, reward.type);
}

void ui_itemGet::keyClose()
{
    m_closeBtn->setInteractable(false);
    fadeBackdrop(false, .5);
    for (Node* other : m_root->children())
        if (other != &*m_itemPanel) fadeOut(.5f, *other);
    shrinkOut(*m_itemPanel, .5, Ease::InBack).then(*this, [this] {
        close();
        std::exchange(mCloseUa, {})(); // it may open the next pop-up
    });
}

void ui_itemGet::keyReturn()
{
    fadeOut(.5f, *m_fadeRoot);
    excuteDelayTime(.5f, Callback<>(*this, [this] {
                        close();
                        std::exchange(mCloseUa, {})();
                        BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
                    }));
}
