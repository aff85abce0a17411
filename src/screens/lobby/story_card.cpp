#include "screens/lobby/story_card.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "screens/lobby/ui_inset_view.h"

REGISTER_COMPONENT(StoryCard)

void StoryCard::onCreate()
{
    back_->clicked.add(*this, [this] { turn(-1); });
    on_->clicked.add(*this, [this] { turn(1); });
    large_->clicked.add(*this, [this] { ui_insetView::tell(group_); });
}

void StoryCard::tell(int group)
{
    group_ = group;
    slide_ = 0;
    const InsetGroupData* story = GameConfigData::mInsetData.find(group);
    node().setShown(story && !story->m_frameList.empty());
    if (node().shownSelf()) turn(0);
}

// A slide without a picture or a text of its own keeps the one before.
void StoryCard::turn(int by)
{
    const auto& slides = GameConfigData::mInsetData.at(group_).m_frameList;
    if (by != 0) AudioManager::playAudio("page_turn");
    slide_ = std::clamp(slide_ + by, 0, int(slides.size()) - 1);
    for (int i = 0; i <= slide_; ++i) {
        const InsetItemData& slide = slides[std::size_t(i)];
        if (!slide.m_imgPath.empty()) picture_->setPicture(slide.m_imgPath);
        if (!slide.m_des.empty()) words_->setText(slide.m_des);
        name_->setText(slide.m_name);
    }
    back_.node().setShown(slide_ > 0);
    on_.node().setShown(slide_ + 1 < int(slides.size()));
}
