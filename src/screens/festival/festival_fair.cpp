#include "screens/festival/festival_fair.h"

#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/festival/ui_easter_confirm.h"
#include "screens/shop/goods.h"
#include "ui/ui_item_get.h"
#include "ui/ui_tips_view.h"
#include "ui/word_picture.h"

void FestivalFair::onStart()
{
    BaseUI::onStart();
    uigeneralAction.add(m_paramSession.getValue("Refresh", Callback<>()));
    on(btn_close, [this] {
        close();
        uigeneralAction();
    });
    on(btn_help, [this] { keyShowTips(); });
    btn_help.node().setShown(look().help != PanelTab::ui_panelType_none);
    on(pack_, [this] { keyPack(); });
    setToggleListener();
    bindWares();
    refresLanguage();
    buySuccess();
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { buySuccess(); });
}

void FestivalFair::buySuccess()
{
    refreshCount();
    refreshReddot();
    showAllRewardItem();
    showAllExchangeItem();
    const ShopData* pack = Products::find(look().pack);
    pack_.node().setShown(pack && Products::canBuy(*pack));
}

void FestivalFair::refreshCount() { eggCount->setText(grouped(festival().balance)); }

void FestivalFair::refresLanguage() { img_title->setPicture(wordPicture(look().titles[mPageIndex])); }

void FestivalFair::keyShowTips()
{
    makeFrom("Prefabs/uiPrefab/ui_tipsView", &*mCanvas).the<ui_tipsView>().setTipsViewConfig(look().help, *mCanvas);
}

void FestivalFair::keyPack()
{
    if (BaseUI* pack = UIManager::LoadDialg(int(View_Id::ui_giftDialog), uiParam().setValue("shopIdx", look().pack)))
        pack->canvasRenderMode = Canvas::Mode::overlay;
    PlayerData::saveToFile();
}

// ---------------------------------------------------------------- pages
void FestivalFair::setToggleListener()
{
    on(mToggleEggGift, [this] { changePage(page_exchange); });
    on(mToggleReward, [this] { changePage(page_reward); });
}

void FestivalFair::changePage(int page)
{
    if (std::exchange(mPageIndex, page) == page) return;
    AudioManager::playAudio("Click_normal");
    mExchange->setShown(page == page_exchange);
    mReward->setShown(page == page_reward);
    btn_help.node().setShown(page == page_exchange && look().help != PanelTab::ui_panelType_none);
    if (page == page_exchange) showAllExchangeItem();
    refresLanguage();
    for (const auto& [tab, own] : {std::pair(&mToggleEggGift, page_exchange), {&mToggleReward, page_reward}}) {
        constexpr Color chosen{1, 1, 1, 1}, other{147 / 255.f, 147 / 255.f, 147 / 255.f, 1};
        tab->node().the<Image>().setPicture(own == page ? "UI/common/easter/easter_lab01" : "UI/common/easter/easter_lab02");
        tab->node().the<Text>("Text").setColor(own == page ? chosen : other);
    }
}

// ---------------------------------------------------------------- wares
ExChangeConfig FestivalFair::ware(int index) { return festival().wares.at(index); }

FairWare& FestivalFair::place(int index, const ExChangeConfig& row) const
{
    return row.mType == ExchangeType::general ? *mEasterBigItem : mExchange->at(fmt::format("Content/easterItem{}", index)).the<FairWare>();
}

void FestivalFair::bindWares()
{
    for (const auto& [index, row] : festival().wares) {
        const FairWare& there = place(index, row);
        on(there.bg, [this, index] { keyWare(index); });
        on(there.btn_info, [this, index] { FairWare::preview(ware(index)); });
    }
}

void FestivalFair::showAllExchangeItem()
{
    for (int i = 0; i < int(festival().wares.size()); ++i) setExchangeItem(i, ware(i));
}

void FestivalFair::setExchangeItem(int index, const ExChangeConfig& row)
{
    place(index, row).show(festival(), row, look().plainGround);
    if (row.mType != ExchangeType::general) return;
    filled_->setShare(festival().isThere(row) ? std::min(1.f, float(festival().balance) / float(row.mExpendCount)) : 1);
    way_->setText(wayToGuest(row));
}

std::string FestivalFair::wayToGuest(const ExChangeConfig& guest) const
{
    return Msg::getMsgByKey(festival().isThere(guest) ? "key_guest" : "key_guestJoined");
}

void FestivalFair::keyWare(int index)
{
    const ExChangeConfig row = ware(index);
    if (!festival().isThere(row)) return;
    if (const int missing = row.mExpendCount - festival().balance; missing > 0) return tellLack(missing);
    AudioManager::playAudio("Click_normal");
    const int each = festival().forEach(row);
    ui_easterConfirm::showDialog(question(row).setValue("confirmEvent", [this, index](int items) { exchange(index, items); }),
                                 int(View_Id::ui_easterConfirm), each > 0 ? int(festival().balance) : 1, each);
}

uiParam FestivalFair::question(const ExChangeConfig& row)
{
    const bool counted = row.mType != ExchangeType::troop && row.mType != ExchangeType::general && festival().forEach(row) == 0;
    return uiParam()
        .setValue("giftName",
                  (counted ? std::to_string(row.mCount) : "") + Global::getItemName(FairWare::rewardOf(row), std::to_string(row.mItemId)))
        .setValue("giftIcon", FairWare::iconOf(row))
        .setValue("eggCount", row.mExpendCount)
        .setValue("itemIcon", look().coin);
}

void FestivalFair::tellLack(int missing)
{
    AudioManager::playAudio("Click_negative");
    toast(Msg::getMsgByKey("key_fairLack", missing));
}

void FestivalFair::exchange(int index, int items)
{
    const auto gains = festival().exchange(ware(index), items);
    if (gains.empty()) return;
    AudioManager::playAudio("Click_buy");
    if (gains.front().type == TYPE_GENERAL)
        ui_itemGet::showGains(gains);
    else
        ui_itemGet::showRewards(gains, uiParam().setValue("isEaster", true));
    if (gains.front().type == TYPE_TROOP) toastKey("key_exchangeSuccess");
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    showAllExchangeItem();
    refreshCount();
}

// ---------------------------------------------------------------- the thank-you
void FestivalFair::showAllRewardItem()
{
    const auto steps = festival().steps();
    for (int i = 0; i < int(steps.size()); ++i) setRewardItem(i, steps[std::size_t(i)]);
}

void FestivalFair::setRewardItem(int index, const Festival::Step& step)
{
    const Node& row = mReward->at(fmt::format("Content/easterRewardItem{}", index));
    row.the<Text>("txt_havePay").setText(Products::price(step.price));
    row.the<Text>("txt_gainCount").setText(fmt::format("X {}", step.gain));
    const bool received = festival().isReceived(index), reached = festival().isReached(step);
    auto& button = row.the<Button>("btn_buy");
    button.node().the<Image>().setPicture(received  ? "UI/common/battle/battle_bth_gray"
                                          : reached ? "UI/common/battle/battle_bth"
                                                    : "UI/common/battle/battle_bthred");
    button.node().the<Text>("txt_num").setText(Msg::getMsgByKey(received ? "key_received" : reached ? "key_btnGet" : "key_btnGoTo"));
    button.node().at("effect").setShown(!received);
    button.setInteractable(!received);
    button.clicked.clear();
    on(button, [this, index] { keyStep(index); });
}

void FestivalFair::keyStep(int index)
{
    const Festival::Step step = festival().steps().at(std::size_t(index));
    if (!festival().isReached(step)) return UIManager::loadViewWithMask(int(View_Id::ui_shop));
    festival().receive(index);
    ui_itemGet::showRewards({{look().item, "", step.gain}}, uiParam().setValue("isEaster", true));
    buySuccess();
}

void FestivalFair::refreshReddot() { reddot_->setShown(festival().waits()); }
