#include "Csb/Tutorial/CSTutorial.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "Module/UI/ReadingTime.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSTutorial::init() {
    BasePopup::init();
    if (_lines.empty()) return true;
    addGuide();
    showNextLine();
    return true;
}

void CSTutorial::addGuide() {
    const TutorialEntity& line = _lines.front();
    // The tutorial's table numbers the guides from 1. In the stories, their numbers follow those of the six characters.
    const int numberInStories = line.chara_id + StoryCharaSeqDTO::lastOfParty;
    _guide = make<OutlineRealChara>(StoryCharaSeqDTO(numberInStories, line.clothes));
    // The window is designed for guides of middle height.
    constexpr int idOfTallGuide = 1, idOfShortGuide = 3;
    constexpr float lowerY = -20, higherY = 210;
    if (line.chara_id == idOfTallGuide) _guide->setY(lowerY);
    if (line.chara_id == idOfShortGuide) _guide->setY(higherY);
    // The tail would stick out of the window.
    if (Node* tail = find(_guide->getCsb(), "//tail")) tail->setVisible(false);
    need(getCsb(), "Clipping/chara_node")->addChild(_guide);
}

void CSTutorial::showNextLine() {
    const TutorialEntity& line = _lines[_nextLine];
    ++_nextLine;
    // The second text is for a player whose first throw was a 1.
    need<Text>(getCsb(), "comBG_01/Text_01")->setText(_isAlternative ? line.words2 : line.words);
    _guide->takePoseFrom(line);
    _guide->setTalkingState(true);
    sounds()->playVoice(line.voice_path);
    ReadingTime::begin(this);  // ignores taps for a moment, else a double tap would skip the line
}

// Called when the guide has appeared. From now on, each tap leads to the next line.
void CSTutorial::addBtnEvent() {
    if (_lines.empty()) {
        // The guide has nothing to say, so the popup closes, but only in the next frame: right after this call, show()
        // starts the animation "wait", which would replace that of closing.
        scheduleOnce(this, "nothingToSay", [this] { finish(); });
        return;
    }
    need<Widget>(getCsb(), "collision_BG")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) onTap();
    });
}

void CSTutorial::onTap() {
    if (!ReadingTime::isOver(this)) return;  // else a double tap would skip a line
    sounds()->playEffect(Sound::tap);
    if (_nextLine < _lines.size())
        showNextLine();
    else
        finish();
}

void CSTutorial::finish() {
    hide([this] { notify(onFinish); });
}
