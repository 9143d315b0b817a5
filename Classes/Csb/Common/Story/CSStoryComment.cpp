#include "Csb/Common/Story/CSStoryComment.h"
#include "engine/draw/Sprite.h"

using namespace engine;

// Quizzes and fortune slips (omikuji) have fixed titles instead of the speaker's name.
bool CSStoryComment::init() {
    BaseCsb::init();
    part("omikuji")->setVisible(_type == StoryType::Omikuji);
    part("Quize")->setVisible(_type == StoryType::Quiz);
    const bool hasSpeakerName = _type == StoryType::Story;
    // "Text_02" is the name, and "Text_03" contains the plate behind it.
    for (const char* speakerName : {"Text_02", "Text_03"}) part(speakerName)->setVisible(hasSpeakerName);
    return true;
}

void CSStoryComment::updateCharaName(const std::string& name) {
    for (const char* text : {"Text_02", "Text_03"}) {
        part<Text>(text)->setText(name);
        part(text)->setVisible(!name.empty());
    }
}

void CSStoryComment::updateBgTexture(const std::string& picture) { part<Sprite>("comBG_01")->setPicture(picture); }

void CSStoryComment::setOutlineVisible(bool visible) {
    constexpr Color white;
    constexpr int outlineWidth = 4;
    part<Text>("Text_01")->setOutline(white, visible ? outlineWidth : 0);
}
