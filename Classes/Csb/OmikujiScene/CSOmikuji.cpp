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
        ->setPicture("omikuji_" + PWUtils::StringUtil::padded(static_cast<int>(type), 2) + ".png");
}

bool CSOmikuji::init() {
    BaseCsb::init();
    constexpr int slipCount = 3;
    _light = addPart<SimpleCsb>(this, need(getCsb(), "node_roulette_ef"), "roulette_ef.csb");
    for (int index = 0; index < slipCount; ++index) {
        Node* place = need(getCsb(), "node_btn_omikuji_" + PWUtils::StringUtil::padded(index + 1, 2));
        _slips.push_back(addPart<SimpleCsb>(this, place, "btn_omikuji.csb"));
        _slips.back()->addButton("//btn_omikuji", [this, index] { onTapSlip(index); });
    }
    _rewards = addPart<SimpleCsb>(this, need(getCsb(), "node_omikuji_text"), "omikuji_text.csb");
    showRewards();
    return true;
}

void CSOmikuji::showRewards() {
    const DestinationEntity& town = _fortune->getDestination();
    auto set = [this](const char* path, const std::string& reward) {
        auto* text = need<Text>(_rewards->getCsb(), path);
        text->setText("…" + reward);
    };
    set("//Clipping_01/Text_01", town.great_reward_desc);
    set("//Clipping_02/Text_02", town.middle_reward_desc);
    set("//Clipping_03/Text_03", town.small_reward_desc);
}

void CSOmikuji::show() {
    playAnimation("in");
    _rewards->playAnimation("in");
}

// Whichever slip the player taps, it shows the fortune that is drawn now. The other slips get the other two fortunes.
void CSOmikuji::onTapSlip(int index) {
    for (auto* slip : _slips) slip->clearBtnFunc();                           // only the first tap counts
    const std::vector<OmikujiType> fortunes = _fortune->genRandomTypeList();  // begins with the drawn one
    SimpleCsb* tapped = _slips[index];
    _light->getCsb()->setPosition(tapped->getCsb()->position());
    _light->getCsb()->setZ(1);  // above the other slips, but below the tapped one
    tapped->getCsb()->setZ(2);
    showPicture(tapped, fortunes.front());

    std::size_t nextFortune = 1;
    for (SimpleCsb* slip : _slips) {
        if (slip == tapped) continue;
        showPicture(slip, fortunes[nextFortune]);
        ++nextFortune;
        slip->playAnimation("no_touch");
    }
    _rewards->playAnimation("out");
    tapped->playAnimation("touch", false, [this, index] { showResult(index); });
}

// Turns the tapped slip over, and then the others.
void CSOmikuji::showResult(int index) {
    sounds()->playEffect(Sound::reward);
    _slips[index]->playAnimation("rotation", false, [this, index] {
        showLight();
        for (SimpleCsb* slip : _slips) {
            const bool isTapped = slip == _slips[index];
            if (!isTapped) slip->playAnimation("rotation2", false, [this] { waitForTap(); });
        }
    });
}

// A small fortune has no light behind it, a middle one a glow, and a great one also rays.
void CSOmikuji::showLight() {
    const OmikujiType type = _fortune->genRandomTypeList().front();
    if (type == OmikujiType::Small) return;
    need(_light->getCsb(), "ef2")->setVisible(type == OmikujiType::Great);
    _light->playAnimation("in", false, [this] { _light->playAnimation("wait_03", true); });
}

void CSOmikuji::waitForTap() {
    if (_iconTap) return;  // called for each of the other two slips
    _iconTap = make<CSIconTap>(need(getCsb(), "node_icon_tap"));
    addChild(_iconTap);
    _iconTap->show();
    need<Widget>(getCsb(), "collision_BG")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) onFinishAnimation();
    });
}

void CSOmikuji::onFinishAnimation() {
    _light->playAnimation("stop_02");
    _iconTap->hide();
    leave("out", onFinish);
}
