#include "Csb/OmikujiScene/CSOmikuji.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"

using namespace engine;
using OmikujiType = OmikujiService::OmikujiType;

static void showPicture(BaseCsb* slip, OmikujiType type) {
    need<Sprite>(slip->getCsb(), "all/IMG")
        ->setPicture("omikuji_" + PWUtils::StringUtil::padded(static_cast<int>(type), /*digits=*/2) + ".png");
}

// The player draws one of three fortune slips (omikuji). A board says which reward each fortune brings.
bool CSOmikuji::init() {
    BaseCsb::init();
    constexpr int slipCount = 3;
    // Shines behind a good fortune.
    _light = addPart<SimpleCsb>(this, need(getCsb(), "node_roulette_ef"), "roulette_ef.csb");
    for (int index = 0; index < slipCount; ++index) {
        Node* place = need(getCsb(), "node_btn_omikuji_" + PWUtils::StringUtil::padded(index + 1, /*digits=*/2));
        _slips.push_back(addPart<SimpleCsb>(this, place, "btn_omikuji.csb"));
        _slips.back()->addButton("//btn_omikuji", [this, index] { onTapSlip(index); });
    }
    _rewards = addPart<SimpleCsb>(this, need(getCsb(), "node_omikuji_text"), "omikuji_text.csb");
    showRewards();
    return true;
}

void CSOmikuji::showRewards() {
    const DestinationEntity& town = _fortune->getDestination();
    need<Text>(_rewards->getCsb(), "//Clipping_01/Text_01")->setText("…" + town.great_reward_desc);
    need<Text>(_rewards->getCsb(), "//Clipping_02/Text_02")->setText("…" + town.middle_reward_desc);
    need<Text>(_rewards->getCsb(), "//Clipping_03/Text_03")->setText("…" + town.small_reward_desc);
}

void CSOmikuji::show() {
    playAnimation("in");
    _rewards->playAnimation("in");
}

// Called when the player chooses one of the three fortune slips. The fortune is drawn only now, so all slips give the
// same chances.
void CSOmikuji::onTapSlip(int index) {
    for (auto* slip : _slips) slip->clearBtnFunc();  // only the first tap counts
    // This call draws the player's fortune, which comes first, and also gives the reward for it. The other two fortunes
    // are only for show: they appear on the slips that the player has not chosen.
    const std::vector<OmikujiType> fortunes = _fortune->genRandomTypeList();
    _drawnFortune = fortunes[0];
    SimpleCsb* tapped = _slips[index];
    const auto [firstOther, secondOther] = getOtherSlips(index);
    showPicture(tapped, fortunes[0]);
    showPicture(firstOther, fortunes[1]);
    showPicture(secondOther, fortunes[2]);
    moveLightBehind(tapped);
    firstOther->playAnimation("no_touch");
    secondOther->playAnimation("no_touch");
    _rewards->playAnimation("out");
    tapped->playAnimation("touch", [this, index] { showResult(index); });
}

std::array<SimpleCsb*, 2> CSOmikuji::getOtherSlips(int tappedIndex) const {
    switch (tappedIndex) {
    case 0: return {_slips[1], _slips[2]};
    case 1: return {_slips[0], _slips[2]};
    default: return {_slips[0], _slips[1]};
    }
}

void CSOmikuji::moveLightBehind(SimpleCsb* slip) {
    constexpr int aboveOtherSlips = 1, aboveLight = 2;
    Node* light = _light->getCsb();
    light->setPosition(slip->getCsb()->position());
    light->setZ(aboveOtherSlips);
    slip->getCsb()->setZ(aboveLight);
}

void CSOmikuji::showResult(int index) {
    sounds()->playEffect(Sound::reward);
    _slips[index]->playAnimation("rotation", [this, index] { showOtherSlips(index); });
}

void CSOmikuji::showOtherSlips(int tappedIndex) {
    showLight();
    const auto [first, second] = getOtherSlips(tappedIndex);
    first->playAnimation("rotation2", [this] { closeOnNextTap(); });
    second->playAnimation("rotation2");
}

void CSOmikuji::showLight() {
    if (_drawnFortune == OmikujiType::Small) return;
    Node* rays = need(_light->getCsb(), "ef2");
    rays->setVisible(_drawnFortune == OmikujiType::Great);
    _light->playAnimation("in", [this] { _light->loopAnimation("wait_03"); });
}

void CSOmikuji::closeOnNextTap() {
    _tapHint = make<CSIconTap>(need(getCsb(), "node_icon_tap"));
    addChild(_tapHint);
    _tapHint->show();
    need<Widget>(getCsb(), "collision_BG")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) onFinishAnimation();  // closes the view
    });
}

void CSOmikuji::onFinishAnimation() {
    _light->playAnimation("stop_02");
    _tapHint->hide();
    leave("out", onFinish);
}
