#include "screens/festival/fair_ware.h"

#include "data/game_config_data.h"
#include "foundation/text.h"
#include "profile/rewards.h"
#include "screens/shop/goods.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(FairWare)

namespace {
using Ware = Festival::ExchangeType;
bool joins(const ExChangeConfig& ware) { return ware.mType == Ware::troop || ware.mType == Ware::general; }
}

RewardType FairWare::rewardOf(const ExChangeConfig& ware)
{
    switch (ware.mType) {
    case Ware::troop: return TYPE_TROOP;
    case Ware::general: return TYPE_GENERAL;
    case Ware::metal: return TYPE_MEDAL;
    default: return TYPE_MONEY;
    }
}

std::string FairWare::nameOf(const ExChangeConfig& ware)
{
    if (joins(ware)) return Global::getItemName(rewardOf(ware), std::to_string(ware.mItemId));
    return Msg::getMsgByKey(ware.mType == Ware::metal ? "key_shopMedal" : "key_shopCash");
}

std::string FairWare::iconOf(const ExChangeConfig& ware)
{
    if (joins(ware)) return Global::getItemIconPath(rewardOf(ware), std::to_string(ware.mItemId));
    constexpr int heap = 100;
    return fmt::format("UI/common/shop_gift/libao_{}_{}", ware.mType == Ware::metal ? "medals" : "coins", ware.mCount >= heap ? 3 : 1);
}

void FairWare::show(const Festival& festival, const ExChangeConfig& ware, const std::string& plainGround)
{
    const bool available = festival.isThere(ware);
    name_->setText(nameOf(ware));
    quality_->setPicture(fmt::format("UI/common/easter/easter_quality{}", ware.mQulity));
    ground_->setPicture(ware.mQulity <= 0 ? plainGround : ware.mId == 0 ? "UI/common/Xmas/cm_bg10" : "UI/common/Xmas/cm_bg03");
    if (icon_) icon_->setPicture(iconOf(ware));
    if (count_) count_->setText(joins(ware) ? "" : grouped(ware.mCount));
    btn_info.node().setShown(joins(ware));
    showStock(festival, ware, available);
    showCost(ware, festival.balance >= ware.mExpendCount);
    for (Node* price : {&cost_.node(), &gray_.node(), &*tag_, &coin_.node()}) // the stamp stands in its place
        price->setShown(available && price->shownSelf());
}

void FairWare::showStock(const Festival& festival, const ExChangeConfig& ware, bool available)
{
    mask_->setShown(!available);
    own_->setPicture(wordPicture(joins(ware) ? "sign_owned" : "shop/shop_sellout"));
    if (!stock_) return;
    stock_->setShown(available && ware.mStock > 1);
    if (available) stock_->the<Text>("txt_stock").setText(Msg::getMsgByKey("key_stock") + std::to_string(festival.left(ware)));
}

void FairWare::showCost(const ExChangeConfig& ware, bool payable)
{
    constexpr Color bright{1, 1, 1, 1}, dull{.5f, .5f, .5f, 1};
    for (const Child<Text>* cost : {&cost_, &gray_}) {
        (*cost)->setText(grouped(ware.mExpendCount));
        cost->node().setShown((cost == &cost_) == payable);
    }
    tag_->setShown(payable);
    coin_.node().setShown(true);
    coin_->setColor(payable ? bright : dull);
}

void FairWare::preview(const ExChangeConfig& ware)
{
    UIManager::LoadDialg(int(View_Id::ui_troopgeneralDetail),
                         uiParam().setValue("rewardType", int(rewardOf(ware))).setValue("rewardId", std::to_string(ware.mItemId)));
}
