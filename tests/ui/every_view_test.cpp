#include "ui/base_ui.h"
#include "ui/buy_dialog.h"
#include "ui/msg_dialog.h"
#include "views.h"

#include <set>

namespace {
// Views without a layout so far. Whoever brings one takes its number out.
const std::set<int> toCome{0,  2,  3,  5,  6,  7,  8,  9,  10, 11, 12, 13, 14, 15, 17, 19, 20, 21, 22, 23, 24, 25, 27, 28, 29, 32, 33,
                           34, 35, 36, 37, 38, 41, 43, 44, 45, 46, 47, 48, 49, 50, 51, 52, 53, 55, 56, 57, 58, 59, 60, 61, 62, 63, 64,
                           65, 69, 70, 71, 72, 73, 74, 75, 76, 77, 78, 80, 81, 82, 83, 84, 85, 86, 87, 88, 89, 90, 91, 92, 93, 94, 95};

std::string layoutOf(const ViewData& row)
{
    const auto start = row.m_path.find("Resources/") + 10;
    return row.m_path.substr(start, row.m_path.rfind('.') - start);
}

// What the layout of anything on it lacks.
std::string lacks(const Node& view)
{
    std::string all;
    for (const Component* c : view.allBelow<Component>())
        if (const auto* parent = dynamic_cast<const HasChildren*>(c))
            for (const std::string& child : parent->missingChildren()) all += "\n    " + c->node().path() + ": " + child;
    return all;
}

std::size_t depth(const BaseUI& view)
{
    const auto all = Canvas::inOrder();
    return std::size_t(std::ranges::find(all, view.m_Canvas.get()) - all.begin());
}
}

TEST_F(Views, EveryRowOpensAViewAboveTheOneBefore)
{
    PlayerData::Money = 12400;
    for (const auto& [number, row] : UIManager::m_viewDatas) {
        SCOPED_TRACE(fmt::format("view {}, {}", number, row.m_name));
        ASSERT_NE(Resources::has(layoutOf(row)), toCome.contains(number)) << "see the list above";
        if (toCome.contains(number)) continue;
        for (const bool asDialog : {false, true}) {
            BaseUI* view = asDialog ? UIManager::LoadDialg(number) : UIManager::loadView(number);
            ASSERT_TRUE(view) << "its layout has no such class";
            EXPECT_EQ(lacks(view->node()), "");
            MsgDialog::m_dialogType = DialogType::Check;
            MsgDialog::m_showMessage = BuyDialog::m_showMessage = "Attack?";
            BuyDialog::m_rewardType = TYPE_MEDAL;
            BuyDialog::m_costNum = 1;
            const Handle<BaseUI> below = asDialog ? UIManager::instance->m_views.front() : Handle<BaseUI>(view), above = view;
            driver.wait(.1);
            ASSERT_TRUE(above.alive());
            EXPECT_GE(depth(*above), depth(*below) + (asDialog ? 1 : 0));
        }
    }
}
