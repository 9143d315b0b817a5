#include "Csb/RouletteScene/CSRouletteScene.h"
#include "GameEvents.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Value.h"
#include "engine/ui/Text.h"

using namespace engine;

static void playThenLoop(BaseCsb* part, const char* first, const char* looped) {
    part->playAnimation(first, false, [=] { part->playAnimation(looped, true); });
}

bool CSRouletteScene::init() {
    BaseCsb::init();
    Node* stage = need(getCsb(), "chara_roulette");
    _wheel = addPart<CSRoulette>(this, need(stage, "node_roulette_01"));
    need(stage, "node_roulette_02")->removeFromParent();
    _chara = addPart<SimpleCsb>(this, need(stage, "node_roulette_chara"), "roulette_chara.csb");
    _effect = addPart<SimpleCsb>(this, need(stage, "node_roulette_ef"), "roulette_ef.csb");
    _firstComment = addPart<SimpleCsb>(this, need(getCsb(), "node_roulette_com_01"), "roulette_com.csb");
    _lastComment = addPart<SimpleCsb>(this, need(getCsb(), "node_roulette_com_02"), "roulette_com.csb");
    _next = addPart<CSBtnNext>(this, need(getCsb(), "btn_next"));
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{_wheel, _chara, _next})
        part->gotoStartFrameAndPause("in");  // hides the part until this animation plays
    _wheel->onTapStart = [this] { startRoulette(); };
    _wheel->onTapStop = [this] { beginRouletteStopEfect(); };
    return true;
}

void CSRouletteScene::startWaiting() {
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{this, _wheel, _chara, _firstComment})
        playThenLoop(part, "in", "wait_01");
    listen(GameEvent::onDecideDest, [this](const std::string& town) {
        for (auto* comment : {_firstComment, _lastComment})
            need<Text>(comment->getCsb(), "comBG2/Text_02")->setText(town);
    });
}

void CSRouletteScene::callChara() { playThenLoop(_chara, "in", "wait_01"); }

void CSRouletteScene::startRoulette() {
    sounds()->playVoice("06_13");
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{this, _wheel, _chara}) playThenLoop(part, "start", "wait_02");
    _firstComment->playAnimation("start");
    _wheel->startRotation();
}

void CSRouletteScene::beginRouletteStopEfect() {
    fireAfterFrameCount(10, [] { sounds()->playEffect(Sound::wheelReady); });
    playAnimation("stop_01");
    _chara->playAnimation("stop_01");
    _wheel->playAnimation("stop_01", false, [this] { finishRouletteStopEfect(); });
    _wheel->stopRotation();
}

void CSRouletteScene::finishRouletteStopEfect() {
    // The layout's animation "decided", in two parts. The wheel's sound stops in between.
    constexpr int begin = 235, middle = 250, end = 325;
    gotoFrameAndPlay(begin, middle, [this] {
        _wheel->stopSound();
        sounds()->playEffect(Sound::wheelStop);
        gotoFrameAndPlay(middle, end, [this] { playAnimation("wait_03"); });
    });
    playThenLoop(_effect, "stop_02", "wait_03");
    _lastComment->playAnimation("stop_02", false, [this] {
        sounds()->playEffect(Sound::wheelResult);
        fireAfterFrameCount(100, [] { sounds()->playVoice("06_06"); });
        _lastComment->playAnimation("wait_03");
    });
    _chara->playAnimation("stop_02", false, [this] {
        _chara->playAnimation("wait_03", true);
        _next->playAnimation("in");
        _wheel->highlightSelectedTown();
    });
}
