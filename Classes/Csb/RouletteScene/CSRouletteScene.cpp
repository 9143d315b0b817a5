#include "Csb/RouletteScene/CSRouletteScene.h"
#include "SoundManager.h"
#include "engine/base/Value.h"
#include "engine/ui/Text.h"

using namespace engine;

static void playThenLoop(BaseCsb* part, const char* first, const char* then) {
    part->playAnimation(first, false, [=] { part->playAnimation(then, true); });
}
static void playEffect(const char* name) { SoundManager::getInstance()->playEffect(name); }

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
    _next->gotoStartFrameAndPause("in");  // unseen until the wheel has decided
    _wheel->onTapStart = [this] { startRoulette(); };
    _wheel->onTapStop = [this] { beginRouletteStopEfect(); };
    return true;
}

void CSRouletteScene::startWaiting() {
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{this, _wheel, _chara, _firstComment})
        playThenLoop(part, "in", "wait_01");
    listen("EVENT_CUSTOM_ON_DECIDE_DEST", [this](void* town) {
        for (auto* comment : {_firstComment, _lastComment})
            need<Text>(comment->getCsb(), "comBG2/Text_02")->setText(static_cast<Value*>(town)->asText());
    });
}

void CSRouletteScene::startRoulette() {
    SoundManager::getInstance()->playVoice("06_13");
    for (BaseCsb* part : std::initializer_list<BaseCsb*>{this, _wheel, _chara}) playThenLoop(part, "start", "wait_02");
    _firstComment->playAnimation("start");
    _wheel->startRotation();
}

void CSRouletteScene::beginRouletteStopEfect() {
    fireAfterFrameCount(10, [] { playEffect("2e0bc2d75b752be3fd4e788f58897f5ec3578d92.png"); });
    playAnimation("stop_01");
    _chara->playAnimation("stop_01");
    _wheel->playAnimation("stop_01", false, [this] { finishRouletteStopEfect(); });
    _wheel->stopRotation();
}

void CSRouletteScene::finishRouletteStopEfect() {
    gotoFrameAndPlay(235, 250, false, [this] {
        _wheel->stopSound();
        playEffect("35e0f6d2022311494be078bd06c23896a6fe88f8.png");
        gotoFrameAndPlay(250, 325, false, [this] { playAnimation("wait_03"); });
    });
    playThenLoop(_effect, "stop_02", "wait_03");
    _lastComment->playAnimation("stop_02", false, [this] {
        playEffect("699915bae588b734a17e8ba7d2c0e74b03f9e1f0.png");
        fireAfterFrameCount(100, [] { SoundManager::getInstance()->playVoice("06_06"); });
        _lastComment->playAnimation("wait_03");
    });
    _chara->playAnimation("stop_02", false, [this] {
        _chara->playAnimation("wait_03", true);
        _next->playAnimation("in");
        _wheel->highlightSelectedTown();
    });
}
