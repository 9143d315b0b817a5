#include "Csb/LoginBonusScene/CSExtraLoginBonusScene.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Sprite.h"

using namespace engine;

static constexpr const char* skipButtonAppears = "in_02";  // the name of an animation

// Shows the extra login bonuses that the player has received. A tap shows the next one, and a button skips the rest.
bool CSExtraLoginBonusScene::init() {
    BaseCsb::init();
    need<Widget>(getCsb(), "Panel_1")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) onTapScreen();
    });
    addButton("//btn_skip", [this] { onTapSkip(); });
    const std::string& title = _bonuses.front().balloon_text_image;
    if (!title.empty()) need<Sprite>(getCsb(), "//goal_eve_text_13")->setPicture(title);  // replaces the layout's title
    return true;
}

void CSExtraLoginBonusScene::show() {
    sounds()->playEffect(Sound::bigReward);
    playAnimation("in", [this] { onOpened(); });
}

void CSExtraLoginBonusScene::onOpened() {
    playAnimation(skipButtonAppears);
    _card = make<CSLoginBonusLimitedItem>("login_Limited_bonus.csb");
    _card->getBtnNext()->onTap = [this] { finish(); };
    addChild(_card);
    showItem();
}

void CSExtraLoginBonusScene::initItem() {
    if (isLastBonusShown()) return;
    const ExtraLoginBonusDTO& bonus = _bonuses[_nextBonus];
    ++_nextBonus;
    _card->updateUI(bonus.item, bonus.item_desc);
}

void CSExtraLoginBonusScene::showItem() {
    initItem();
    _isAppearing = true;
    _card->show([this] { onItemAppeared(); });
}

void CSExtraLoginBonusScene::onItemAppeared() {
    _isAppearing = false;
    if (!isLastBonusShown()) return;
    getButton("//btn_skip")->setVisible(false);
    need(getCsb(), "Panel_1/tap")->setVisible(false);
    _card->getBtnNext()->playAnimation("in");
}

void CSExtraLoginBonusScene::skipAnimation() {
    _card->loopAnimation("wait");
    onItemAppeared();
    if (isLastBonusShown()) _card->getBtnNext()->gotoEndFrameAndPause("in");
}

// The login bonuses appear on a card, one after the other. A tap anywhere ends the animation of the present one or, if
// it has ended already, shows the next one.
void CSExtraLoginBonusScene::onTapScreen() {
    if (!_card || isEverythingShown()) return;  // before the first bonus and after the last one, taps do nothing
    gotoEndFrameAndPause(skipButtonAppears);    // shows the skip button at once if it is still appearing
    if (_isAppearing)                           // the animation of the latest bonus still plays
        skipAnimation();
    else
        showItem();
}

// Shows only one more bonus, and leaves out the rest: all of them are in the gift box already.
void CSExtraLoginBonusScene::onTapSkip() {
    if (!_card || isEverythingShown()) return;
    gotoEndFrameAndPause(skipButtonAppears);
    initItem();
    _nextBonus = _bonuses.size();
    skipAnimation();
}

void CSExtraLoginBonusScene::finish() {
    const std::function<void()> onFinish = this->onFinish;  // a copy, as the call may delete this view
    if (onFinish)
        onFinish();
    else
        removeFromParent();
}
