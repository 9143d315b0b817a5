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
    _guide = make<OutlineRealChara>(StoryCharaSeqDTO(line.chara_id + StoryCharaSeqDTO::lastOfParty, line.clothes));
    // Two of the guides are shorter or taller than the window was designed for.
    if (line.chara_id == 1) _guide->setY(-20);
    if (line.chara_id == 3) _guide->setY(210);
    if (Node* tail = find(_guide->getCsb(), "//tail")) tail->setVisible(false);  // it would stick out of the window
    need(getCsb(), "Clipping/chara_node")->addChild(_guide);
}

void CSTutorial::showNextLine() {
    const TutorialEntity& line = _lines[_next++];
    need<Text>(getCsb(), "comBG_01/Text_01")->setText(_isAlternative ? line.words2 : line.words);
    _guide->act(line);
    _guide->setTalkingState(true);
    sounds()->playVoice(line.voice_path);
    ReadingTime::begin(this);
}

void CSTutorial::addBtnEvent() {
    auto leave = [this] { hide([this] { notify(onFinish); }); };
    if (_lines.empty()) return scheduleOnce(this, "nothingToSay", leave);  // leaves in the next frame
    need<Widget>(getCsb(), "collision_BG")->onTouch([this, leave](Widget*, TouchPhase phase) {
        if (phase != TouchPhase::Ended || !ReadingTime::isOver(this)) return;
        sounds()->playEffect(Sound::tap);
        if (_next < _lines.size())
            showNextLine();
        else
            leave();
    });
}
