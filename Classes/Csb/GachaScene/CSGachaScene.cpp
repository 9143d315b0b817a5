#include "Csb/GachaScene/CSGachaScene.h"
#include "Csb/GachaScene/CSGacha10Final.h"
#include "Csb/GachaScene/CSGachaFooter.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MathUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Widget.h"
#include <algorithm>

using namespace engine;

// The player turns the handle of a gacha machine, and capsules roll out. Then a card shows the drawn items one by one.
bool CSGachaScene::init() {
    BaseCsb::init();
    _handle = addPart<SimpleCsb>(this, need(getCsb(), "//node_btn_switch"), "btn_switch.csb");
    initMachine();
    _card = make<CSGacha>();
    _card->setVisible(false);
    need(getCsb(), "node_card")->addChild(_card);
    need<Widget>(getCsb(), "Panel_1")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) onTap();
    });
    need(getCsb(), "btn_skip")->setVisible(false);
    gotoStartFrameAndPause("in");  // the machine stays hidden until show()
    return true;
}

static void showThrownCoins(Node* machine, CoinType type, bool isSingleItem) {
    const char* picture = type == CoinType::Free ? "images/gacha_coin_G.png" : "images/gacha_coin.png";
    for (Node* coin : findMatching(machine, "coin_[0-9]")) {
        const bool isFirst = coin->name() == "coin_0";
        static_cast<Sprite*>(coin)->setPicture(picture);
        coin->setVisible(isFirst || !isSingleItem);
    }
}

void CSGachaScene::initMachine() {
    constexpr int colours = 5;
    constexpr std::size_t maxCapsules = 6;  // the layout has no room for more
    for (std::size_t i = 0; i < std::min(_draw.items.size(), maxCapsules); ++i) {
        Node* layoutNode = need(getCsb(), "capsules/ball_node_" + std::to_string(i));
        auto* capsule = addPart<SimpleCsb>(this, layoutNode, "gacha_ball.csb");
        const std::string colour = std::to_string(PWUtils::MathUtil::getRandomInteger(1, colours));
        auto* upperHalf = need<Sprite>(capsule->getCsb(), "ball/ball_IMG1");
        auto* lowerHalf = need<Sprite>(capsule->getCsb(), "ball/ball_IMG2");
        upperHalf->setPicture("images/gacha_ball_0" + colour + "_1.png");
        lowerHalf->setPicture("images/gacha_ball_0" + colour + "_2.png");
        _capsules.push_back(capsule);
    }
    showThrownCoins(getCsb(), _draw.coinType, isSingleItem());
}

void CSGachaScene::playEffect(const char* sound) { _sounds.push_back(sounds()->playEffect(sound)); }

void CSGachaScene::show() {
    sounds()->playEffect(Sound::machineIn);
    playAnimation("in", [this] {
        loopAnimation("wait");
        _handle->loopAnimation("wait");
        addButton("//btn_switch", [this] { turnHandle(); })->setPushSE("");  // silent: turnHandle() plays a sound
        addButton("//btn_skip", [this] { skipToResult(); });
    });
}

void CSGachaScene::turnHandle() {
    constexpr int framesUntilCapsules = 297, framesBetweenCapsules = 3;  // match the layout's animation "gacha"
    getButton("//btn_switch")->setTouchEnabled(false);
    need(getCsb(), "btn_skip")->setVisible(true);
    playEffect(Sound::machineTurn);
    fireAfterFrameCount(framesUntilCapsules, [this] { playEffect(Sound::ballRolls); });
    int frame = framesUntilCapsules;
    for (SimpleCsb* capsule : _capsules) {
        fireAfterFrameCount(frame, [capsule] { capsule->playAnimation("in"); });
        frame += framesBetweenCapsules;
    }
    _handle->playAnimation("in");
    playAnimation("gacha", [this] {
        _phase = Phase::Cards;
        showNextItem();
    });
}

void CSGachaScene::onTap() {
    if (!_isWaitingForTap) return;
    _isWaitingForTap = false;
    const bool areAllShown = _shownCount == _draw.items.size();
    if (areAllShown) {
        playEffect(Sound::ballOpens);  // the summary appears with the same sound as an item
        showResult();
    } else {
        showNextItem();
    }
}

void CSGachaScene::showNextItem() {
    constexpr int framesUntilItem = 110;  // by then, the item's description has slid into view
    const GachaItemDTO& item = _draw.items[_shownCount];
    ++_shownCount;
    const std::string progress = std::to_string(_shownCount) + "/" + std::to_string(_draw.items.size());
    playEffect(Sound::ballOpens);
    _card->updateUI(item, isSingleItem() ? "" : progress);
    fireAfterFrameCount(framesUntilItem, [this] { playEffect(Sound::prizeShown); });
    _card->show([this] { onItemShown(); });
}

void CSGachaScene::onItemShown() {
    if (isSingleItem()) {
        showResult();
    } else {
        _isWaitingForTap = true;
        _card->setTapHintVisible(true);
    }
}

void CSGachaScene::skipToResult() {
    if (isSingleItem())
        showSingleItemAtOnce();
    else if (_phase == Phase::Machine)
        endAnimations();
    showResult();
}

void CSGachaScene::showSingleItemAtOnce() {
    const bool isCardEmpty = _phase == Phase::Machine;
    endAnimations();
    if (isCardEmpty) _card->updateUI(_draw.items[0], /*progress=*/"");
    _card->skipEffect();
}

void CSGachaScene::endAnimations() {
    clearAllSpecificFrameEvents();  // cancels the sounds and capsules that were still to come
    for (int sound : _sounds) sounds()->stopEffect(sound);
    gotoEndFrameAndPause("gacha");
    if (_phase == Phase::Machine) playEffect(Sound::ballOpens);  // in place of showNextItem(), which was skipped
}

// The end of a draw, also when the player has skipped its animation.
void CSGachaScene::showResult() {
    if (_phase == Phase::Result) return;
    _phase = Phase::Result;
    _isWaitingForTap = false;
    need(getCsb(), "btn_skip")->setVisible(false);
    addFooter();
    if (isSingleItem())
        addButtonsForSingleItem();
    else
        showSummary();
}

// The footer, with its way back to the shop, stays hidden until the player has seen the whole draw: after leaving
// earlier, the player would see the draw again at the game's next start.
void CSGachaScene::addFooter() {
    _footer = make<CSGachaFooter>(_draw);
    _footer->onReturn = [this] { onReturn(); };
    _footer->setVisible(false);
    addChild(_footer, 1);
}

void CSGachaScene::addButtonsForSingleItem() {
    _card->getComment()->onDeploy = [this] { onDeploy(_draw.items[0]); };
    _card->getComment()->onSell = [this] { onSell(_draw.items[0]); };
    _card->getComment()->updateBtn(/*offersSale=*/true);
    _footer->show();
    onFinished();
}

void CSGachaScene::showSummary() {
    _card->removeFromParent();
    auto* summary = make<CSGacha10Final>(_draw.items);
    summary->onSelect = [this](const MakeOverItemDTO& item) { onSelect(item); };
    need(getCsb(), "node_card")->addChild(summary);
    summary->show([this] {
        _footer->show();
        onFinished();
    });
}

void CSGachaScene::updateAfterSale() { _footer->updateCoinAmount(); }
