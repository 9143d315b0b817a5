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
    _isAppearing = true;
    _card->show([this] { onAppeared(); });
}

void CSExtraLoginBonusScene::onAppeared() {
    _isAppearing = false;
    const bool isLast = _next == _bonuses.size();
    if (!isLast) return;
    getButton("//btn_skip")->setVisible(false);
    need(getCsb(), "Panel_1/tap")->setVisible(false);  // instead of this hint, the card has a button
    _card->getBtnNext()->playAnimation("in");
}

void CSExtraLoginBonusScene::skipAnimation() {
    _card->playAnimation("wait", true);
    onAppeared();
    const bool isLast = _next == _bonuses.size();
    if (isLast) _card->getBtnNext()->gotoEndFrameAndPause("in");
}

void CSExtraLoginBonusScene::onTapScreen() {
    if (!_card || isOver()) return;
    gotoEndFrameAndPause("in_02");
    if (_isAppearing)
        skipAnimation();
    else
        showItem();
}

// The player loses no bonus by skipping: all are already in the gift box.
void CSExtraLoginBonusScene::onTapSkip() {
    if (!_card || isOver()) return;
    gotoEndFrameAndPause("in_02");
    initItem();
    _next = _bonuses.size();
    skipAnimation();
}

void CSExtraLoginBonusScene::finish() {
    const std::function<void()> callback = onFinish;  // a copy, as the callback may delete this view
    if (callback)
        callback();
    else
        removeFromParent();
}
