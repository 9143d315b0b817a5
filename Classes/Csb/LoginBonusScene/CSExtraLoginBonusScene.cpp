#include "Csb/LoginBonusScene/CSExtraLoginBonusScene.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Sprite.h"

using namespace engine;

static constexpr const char* skipButtonAppears = "in_02";  // the name of an animation

// A tap anywhere shows the next of the extra login bonuses, and a button skips them all. The master data may have
// another title for them than the layout.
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
    playAnimation("in", [this] { onTitleShown(); });
}

// The button to skip appears, and the card with the first bonus.
void CSExtraLoginBonusScene::onTitleShown() {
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

// After the last bonus, the card's button takes the place of the hint to tap.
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

// Called for a tap anywhere on the screen. While a bonus appears, the tap ends its animation. Otherwise the tap shows
// the next bonus. After the last bonus, only the button on the card closes the view.
void CSExtraLoginBonusScene::onTapScreen() {
    if (!_card || isEverythingShown()) return;
    gotoEndFrameAndPause(skipButtonAppears);  // shows the button at once if it is still appearing
    if (_isAppearing)
        skipAnimation();
    else
        showItem();
}

// Shows one more bonus, and leaves out the others. The player loses nothing, as all are already in the gift box.
void CSExtraLoginBonusScene::onTapSkip() {
    if (!_card || isEverythingShown()) return;
    gotoEndFrameAndPause(skipButtonAppears);
    initItem();
    _nextBonus = _bonuses.size();
    skipAnimation();
}

void CSExtraLoginBonusScene::finish() {
    const std::function<void()> onFinish = this->onFinish;  // copied, as the call may delete this view with its member
    if (onFinish)
        onFinish();
    else
        removeFromParent();
}
