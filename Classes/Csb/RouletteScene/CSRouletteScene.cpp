#include "Csb/RouletteScene/CSRouletteScene.h"
#include "GameEvents.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Value.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char *voiceAtStart = "06_13", *voiceAtResult = "06_06";

static constexpr int frameOfSound = 250;  // the frame of the screen's animation at which the wheel's sound ends

static void playThenLoop(BaseCsb* part, const char* first, const char* looped) {
    part->playAnimation(first, [=] { part->loopAnimation(looped); });
}

// The wheel decides to which town the party travels next.
bool CSRouletteScene::init() {
    BaseCsb::init();
    Node* stage = need(getCsb(), "chara_roulette");
    _wheel = addPart<CSRoulette>(this, need(stage, "node_roulette_01"));
    need(stage, "node_roulette_02")->removeFromParent();  // the layout's second wheel is not used
    _chara = addPart<SimpleCsb>(this, need(stage, "node_roulette_chara"), "roulette_chara.csb");
    _rays = addPart<SimpleCsb>(this, need(stage, "node_roulette_ef"), "roulette_ef.csb");
    _startBalloon = addPart<SimpleCsb>(this, need(getCsb(), "node_roulette_com_01"), "roulette_com.csb");
    _resultBalloon = addPart<SimpleCsb>(this, need(getCsb(), "node_roulette_com_02"), "roulette_com.csb");
    _nextButton = addPart<CSBtnNext>(this, need(getCsb(), "btn_next"));
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{_wheel, _chara, _nextButton})
        part->gotoStartFrameAndPause("in");  // hidden until this animation plays
    _wheel->onTapStart = [this] { startRoulette(); };
    _wheel->onTapStop = [this] { beginRouletteStopEfect(); };
    return true;
}

void CSRouletteScene::startWaiting() {
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{this, _wheel, _chara, _startBalloon})
        playThenLoop(part, "in", "wait_01");
    listen(GameEvent::onDecideDest, [this](const std::string& town) { showDestination(town); });
}

void CSRouletteScene::showDestination(const std::string& town) {
    for (auto* balloon : {_startBalloon, _resultBalloon})
        need<Text>(balloon->getCsb(), "comBG2/Text_02")->setText(town);
}

void CSRouletteScene::showChara() { playThenLoop(_chara, "in", "wait_01"); }

void CSRouletteScene::startRoulette() {
    sounds()->playVoice(voiceAtStart);
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{this, _wheel, _chara}) playThenLoop(part, "start", "wait_02");
    _startBalloon->playAnimation("start");
    _wheel->startRotation();
}

// The player has tapped the turning wheel, which now slows down.
void CSRouletteScene::beginRouletteStopEfect() {
    constexpr int framesUntilSound = 10;
    fireAfterFrameCount(framesUntilSound, [] { sounds()->playEffect(Sound::wheelSlowing); });
    playAnimation("stop_01");
    _chara->playAnimation("stop_01");
    _wheel->playAnimation("stop_01", [this] { finishRouletteStopEfect(); });
    _wheel->stopRotation();
}

void CSRouletteScene::playDecisionAnimation() {
    constexpr int firstFrame = 235;
    gotoFrameAndPlay(firstFrame, frameOfSound, [this] { playWheelStop(); });
}

void CSRouletteScene::playWheelStop() {
    constexpr int lastFrame = 325;
    _wheel->stopSound();
    sounds()->playEffect(Sound::wheelStop);
    gotoFrameAndPlay(frameOfSound, lastFrame, [this] { playAnimation("wait_03"); });
}

void CSRouletteScene::finishRouletteStopEfect() {
    playDecisionAnimation();
    playThenLoop(_rays, "stop_02", "wait_03");
    _resultBalloon->playAnimation("stop_02", [this] { onResultBalloonShown(); });
    _chara->playAnimation("stop_02", [this] { onCharaAnimationEnded(); });
}

void CSRouletteScene::onResultBalloonShown() {
    constexpr int framesUntilVoice = 100;
    sounds()->playEffect(Sound::wheelResult);
    fireAfterFrameCount(framesUntilVoice, [] { sounds()->playVoice(voiceAtResult); });
    _resultBalloon->playAnimation("wait_03");
}

void CSRouletteScene::onCharaAnimationEnded() {
    _chara->loopAnimation("wait_03");
    _nextButton->playAnimation("in");
    _wheel->highlightSelectedTown();
}
