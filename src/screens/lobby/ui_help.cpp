#include "screens/lobby/ui_help.h"

#include "data/game_config_data.h"
#include "engine/scene/resources.h"
#include "engine/stage/animation_widget.h"

REGISTER_COMPONENT(ui_help)

namespace {
constexpr int textSize = 16, textWidth = 560;

std::vector<std::string> linesOf(std::string text)
{
    for (auto at = text.find("\\n"); at != text.npos; at = text.find("\\n", at)) text.erase(at, 2);
    std::vector<std::string> lines = split(text, '\n');
    std::erase(lines, "");
    return lines;
}
}

// ---------------------------------------------------------------- markup
ui_help::ContentItem ui_help::parse(const std::string& line)
{
    constexpr std::string_view end = "/>";
    std::string first = line;
    while (first.starts_with(end)) first.erase(0, end.size());
    const auto closed = first.find(end);
    const std::string whole = first;
    first = first.substr(0, closed);
    const ContentItem text{.m_content = closed == whole.npos ? whole : first};
    const bool animation = first.find("spine") != first.npos;
    if (closed == whole.npos || (!animation && first.find("img") == first.npos)) return text;
    const auto fields = split(first, '"');
    if (fields.size() < 3 || fields[1].empty()) return text;
    ContentItem item{.m_type = animation ? type_spine : type_img, .m_content = fields[1]};
    if (first.find("height") != first.npos && fields.size() > 3) {
        int height = 0;
        if (engine::parse(fields[3], height) && height > 0) item.m_height = height;
    }
    const std::string resource = animation ? "help/" + split(item.m_content, '|')[0] : "UI/common/help/" + item.m_content;
    return Resources::has(resource) ? item : text;
}

// ---------------------------------------------------------------- topics
void ui_help::onStart()
{
    View::onStart();
    on(close_, [this] { close(); });
    initDataList();
    initLeftPanel();
    keyPage(0);
}

void ui_help::initDataList()
{
    std::vector<int> groups;
    for (const auto& [id, page] : GameConfigData::mHelpData) {
        auto topic = std::ranges::find(groups, page.m_groupId);
        if (topic == groups.end()) topic = groups.insert(groups.end(), page.m_groupId), topics_.emplace_back();
        topics_[std::size_t(topic - groups.begin())].push_back(id);
    }
}

void ui_help::initLeftPanel()
{
    fillList(*m_tabs, "Prefabs/Item/helpBtnItem", topics_, [this](Node& tab, const std::vector<int>& pages, int number) {
        tab.the<Text>("txt_tabName").setText(GameConfigData::mHelpData.at(pages.front()).m_tabName);
        tab.the<Button>().clicked.add(*this, [this, number] { keyPage(number); });
    });
}

void ui_help::keyPage(int pageIdx)
{
    curSelectIdx = pageIdx;
    int number = 0;
    for (Node* tab : m_tabs->children()) {
        const bool chosen = number++ == pageIdx;
        tab->the<Image>().setPicture(chosen ? "UI/common/help/help_button_01" : "UI/common/help/help_button_02");
        tab->the<Text>("txt_tabName").setColor(chosen ? Color{1, 1, 1, 1} : Color::bytes(183, 159, 111)); // as on other tabs
    }
    updateRightPanel();
}

// ---------------------------------------------------------------- pages
void ui_help::updateRightPanel()
{
    scroll_->stop();
    m_cellParent->setAnchoredPosition({0, 0});
    if (topics_.empty()) return;
    fillList(*m_cellParent, "Prefabs/Item/helpItem", topics_.at(std::size_t(curSelectIdx)), [](Node& entry, int id, int) {
        const HelpData& page = GameConfigData::mHelpData.at(id);
        setItemData(entry, page.m_title, page.m_des);
    });
}

void ui_help::setItemData(Node& entry, const std::string& title, const std::string& content)
{
    entry.the<Text>("img_title/txt_title").setText(title);
    constexpr float around = 80; // the title, and the room between two pages
    float height = 0;
    for (const std::string& line : linesOf(content)) height += addLine(entry, parse(line));
    entry.setSize({entry.size().x, height + around});
}

float ui_help::addLine(Node& entry, const ContentItem& item)
{
    Node& line = makeFrom("Prefabs/Item/helpContentItem", &entry);
    const auto show = [&](std::string_view part) -> Node& {
        Node& shown = line.at(part);
        shown.setShown(true);
        return shown;
    };
    float height = 0;
    if (item.m_type == type_txt) {
        auto& text = show("Text").the<Text>();
        text.setText(item.m_content);
        const int count = int(text.preferredWidth()) / textWidth + 1;
        height = std::max(float(count * (textSize + (count > 1 ? 5 : 0))), text.preferredHeight());
    } else if (item.m_type == type_img) {
        auto& picture = show("Image").the<Image>();
        picture.setPicture("UI/common/help/" + item.m_content);
        picture.setNativeSize();
        const Vec2 size = picture.node().size();
        height = item.m_height > 0 ? float(item.m_height) : size.y;
        picture.node().setSize({size.x, height});
    } else {
        auto& animation = show("skel").the<AnimationWidget>();
        const auto parts = split(item.m_content, '|');
        animation.setSource("help/" + parts[0]);
        animation.play(parts.size() > 1 ? parts[1] : "", true);
        height = item.m_height > 0 ? float(item.m_height) : animation.node().size().y;
    }
    line.setSize({line.size().x, height});
    return height;
}
