#include "Csb/LoginBonusScene/CSExtraLoginBonusScene.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSExtraLoginBonusScene::init() {
    BaseCsb::init();
    need<Widget>(getCsb(), "Panel_1")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) onTapScreen();
    });
    addButton("//btn_skip", [this] { onTapSkip(); });
    const std::string& title = _bonuses.front().balloon_text_image;
    if (!title.empty()) need<Sprite>(getCsb(), "//goal_eve_text_13")->setPicture(title);
    return true;
}

void CSExtraLoginBonusScene::show() {
    sounds()->playEffect(Sound::bigReward);
    playAnimation("in", false, [this] {
        playAnimation("in_02");
        _card = make<CSLoginBonusLimitedItem>("login_Limited_bonus.csb");
        _card->getBtnNext()->onTap = [this] { finish(); };
        addChild(_card);
        showItem();
    });
}

void CSExtraLoginBonusScene::initItem() {
    if (_next == _bonuses.size()) return;
    const ExtraLoginBonusDTO& bonus = _bonuses[_next++];
    _card->updateUI(bonus.item, bonus.item_desc);
}

void CSExtraLoginBonusScene::showItem() {
    initItem();
    _isArriving = true;
    _card->show([this] { arrived(); });
}

void CSExtraLoginBonusScene::arrived() {
    _isArriving = false;
    if (_next < _bonuses.size()) return;
    getButton("//btn_skip")->setVisible(false);
    need(getCsb(), "Panel_1/tap")->setVisible(false);  // the button takes its place
    _card->getBtnNext()->playAnimation("in");
}

void CSExtraLoginBonusScene::arriveAtOnce() {
    _card->playAnimation("wait", true);
    arrived();
    if (_next == _bonuses.size()) _card->getBtnNext()->gotoEndFrameAndPause("in");
}

void CSExtraLoginBonusScene::onTapScreen() {
    if (!_card || isOver()) return;
    gotoEndFrameAndPause("in_02");
    if (_isArriving)
        arriveAtOnce();
    else
        showItem();
}

// Skipping loses nothing: all the bonuses are already in the gift box.
void CSExtraLoginBonusScene::onTapSkip() {
    if (!_card || isOver()) return;
    gotoEndFrameAndPause("in_02");
    initItem();
    _next = _bonuses.size();
    arriveAtOnce();
}

void CSExtraLoginBonusScene::finish() {
    if (auto run = onFinish)
        run();
    else
        removeFromParent();
}
