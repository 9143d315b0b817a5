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

bool CSGachaScene::init() {
    BaseCsb::init();
    _switch = addPart<SimpleCsb>(this, need(getCsb(), "//node_btn_switch"), "btn_switch.csb");
    initMachine();
    _card = make<CSGacha>();
    _card->setVisible(false);
    need(getCsb(), "node_card")->addChild(_card);
    need<Widget>(getCsb(), "Panel_1")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began && std::exchange(_canGoOn, false)) showNext();
    });
    need(getCsb(), "btn_skip")->setVisible(false);
    gotoStartFrameAndPause("in");  // until show()
    return true;
}

// Fills the machine with one capsule of a random colour for each item, up to six, and the coins that were paid.
void CSGachaScene::initMachine() {
    constexpr int colours = 5;
    constexpr std::size_t mostBalls = 6;
    for (std::size_t i = 0; i < std::min(_draw.items.size(), mostBalls); ++i) {
        Node* place = need(getCsb(), "capsules/ball_node_" + std::to_string(i));
        std::string picture = "images/gacha_ball_0" + std::to_string(PWUtils::MathUtil::getRandomInteger(1, colours));
        need<Sprite>(place, "ball/ball_IMG1")->setPicture(picture + "_1.png");
        need<Sprite>(place, "ball/ball_IMG2")->setPicture(picture + "_2.png");
        _balls.push_back(addPart<SimpleCsb>(this, place, "gacha_ball.csb"));
    }

    bool isFree = _draw.coinType == CoinType::Free;
    for (Node* coin : findMatching(getCsb(), "coin_[0-9]")) {
        static_cast<Sprite*>(coin)->setPicture(isFree ? "images/gacha_coin_G.png" : "images/gacha_coin.png");
        coin->setVisible(!isSingle() || coin->name() == "coin_0");
    }
}

void CSGachaScene::playEffect(const char* sound) { _sounds.push_back(sounds()->playEffect(sound)); }

void CSGachaScene::show() {
    sounds()->playEffect(Sound::machineIn);
    playAnimation("in", false, [this] {
        playAnimation("wait", true);
        _switch->playAnimation("wait", true);
        addButton("//btn_switch", [this] { turnSwitch(); })->setPushSE("");
        addButton("//btn_skip", [this] { skip(); });
    });
}

void CSGachaScene::turnSwitch() {
    constexpr int untilCapsule = 297, betweenCapsules = 3;
    getButton("//btn_switch")->setTouchEnabled(false);
    need(getCsb(), "btn_skip")->setVisible(true);
    playEffect(Sound::machineTurn);
    fireAfterFrameCount(untilCapsule, [this] { playEffect(Sound::ballRolls); });
    for (int frame = untilCapsule; SimpleCsb* ball : _balls) {
        fireAfterFrameCount(frame, [ball] { ball->playAnimation("in"); });
        frame += betweenCapsules;
    }
    _switch->playAnimation("in");
    playAnimation("gacha", false, [this] { showNext(); });
}

void CSGachaScene::showNext() {
    constexpr int untilPrize = 110;
    _phase = Phase::Cards;
    playEffect(Sound::ballOpens);
    if (_shownCount == _draw.items.size()) return finish();
    std::string count = std::to_string(_shownCount + 1) + "/" + std::to_string(_draw.items.size());
    _card->updateUI(_draw.items[_shownCount++], isSingle() ? "" : count);
    fireAfterFrameCount(untilPrize, [this] { playEffect(Sound::prizeShown); });
    _card->show([this] {
        if (isSingle()) return finish();
        _canGoOn = true;
        _card->setTapVisible(true);
    });
}

void CSGachaScene::skip() {
    if (_phase == Phase::Cards && !isSingle()) return finish();  // the card's sounds may play on
    clearAllSpecificFrameEvents();
    for (int sound : _sounds) sounds()->stopEffect(sound);
    gotoEndFrameAndPause("gacha");
    if (_phase == Phase::Machine) {
        playEffect(Sound::ballOpens);
        if (isSingle()) _card->updateUI(_draw.items[0], "");
    }
    if (isSingle()) _card->skipEffect();
    finish();
}

void CSGachaScene::finish() {
    if (std::exchange(_phase, Phase::Result) == Phase::Result) return;
    _canGoOn = false;
    need(getCsb(), "btn_skip")->setVisible(false);
    _footer = make<CSGachaFooter>(_draw);
    _footer->onReturn = [this] { onReturn(); };
    _footer->setVisible(false);  // whoever left before onFinished() would see the draw again
    addChild(_footer, 1);
    if (isSingle()) {
        _card->getComment()->onDeploy = [this] { onDeploy(_draw.items[0]); };
        _card->getComment()->onSell = [this] { onSell(_draw.items[0]); };
        _card->getComment()->updateBtn(true);
        _footer->show();
        return onFinished();
    }
    _card->removeFromParent();
    auto* all = make<CSGacha10Final>(_draw.items);
    all->onSelect = [this](const MakeOverItemDTO& item) { onSelect(item); };
    need(getCsb(), "node_card")->addChild(all);
    all->show([this] {
        _footer->show();
        onFinished();
    });
}

void CSGachaScene::updateAfterSale() { _footer->updateCoinAmount(); }
