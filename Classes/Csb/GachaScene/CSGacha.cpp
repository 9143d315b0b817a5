#include "Csb/GachaScene/CSGacha.h"
#include "Csb/Common/CSBtnDescription.h"
#include "Csb/Common/ItemShowcase.h"
#include "GameManager.h"
#include "Service/EventService.h"
#include "Service/RoomService.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }

void CSGachaComment::updateUI(const MakeOverItemDTO& item) {
    const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
    need<Text>(getCsb(), "comBG_01/Text_01")->setText(thing.name);
    need<Text>(getCsb(), "comBG_01/Text_03")
        ->setText(game()->getEventSvc()->getEventFactorComment(item.type, thing.id, thing.comment));
}

void CSGachaComment::showButtons(const MakeOverItemDTO& item) {
    using Type = CSBtnDescription::Type;
    if (!_buttons) {
        _buttons = addPart<CSBtnDescription>(this, need(getCsb(), "comBG_01/node_btn_Description"), Type::Place);
        _buttons->onTap = [this] { onDeploy(); };
        _buttons->onTapSale = [this] { onSell(); };
        _buttons->show();
    }
    int count = game()->getRoomSvc()->getTotalCount(item);
    _buttons->setType(count > 1 ? Type::PlaceOrSell : Type::Place);
    _buttons->setCount(count);
}

// ---- The card ----

bool CSGacha::init() {
    BaseCsb::init();
    _stars = addPart<SimpleCsb>(this, need(getCsb(), "node_gacha_star"), "gacha_star.csb");
    _comment = addPart<CSGachaComment>(this, need(getCsb(), "node_eve_comment_2"));
    return true;
}

void CSGacha::updateUI(const GachaItemDTO& item, const std::string& count) {
    _rarity = item.getRarity();
    _isNew = item.isNewItem;
    need(getCsb(), "card/clipping")->removeAllChildren();
    showItem(need(getCsb(), "card"), item, RMGimmickSample::Visitors::Best);
    _comment->updateUI(item);

    need<Sprite>(getCsb(), "BG")->setPicture("images/gacha_BG_0" + std::to_string(_rarity + 1) + ".png");
    bool isRare = _rarity >= 2;
    for (const char* light : {"light_2", "Particle_paper01", "Particle_paper02", "Particle_paper03"})
        need(getCsb(), light)->setVisible(isRare);
    need(getCsb(), "Particle_star")->setVisible(_rarity > 0);
    need(getCsb(), "NEW_text")->setVisible(_isNew);
    need<Text>(getCsb(), "Text_count")->setText(count);
    setTapVisible(false);
}

void CSGacha::show(Ended shown) {
    constexpr int untilStars = 18, untilSparkles = 60;
    need(getCsb(), "Particle_kirakira1")->setVisible(false);
    _stars->gotoFrameAndPause(0);
    playAnimation("in", false, [this, shown = std::move(shown)] {
        playAnimation("wait", true);
        shown();
    });
    need<Particles>(getCsb(), "Particle_star")->restart();
    fireAfterFrameCount(untilStars, [this] { _stars->playAnimation("0" + std::to_string(_rarity + 1)); });
    if (_isNew) fireAfterFrameCount(untilSparkles, [this] { sparkle(); });
}

void CSGacha::skipEffect() {
    clearAllSpecificFrameEvents();
    playAnimation("wait", true);
    _stars->gotoEndFrameAndPause("0" + std::to_string(_rarity + 1));
    if (_isNew) sparkle();
}

void CSGacha::sparkle() {
    need(getCsb(), "Particle_kirakira1")->setVisible(true);
    need<Particles>(getCsb(), "Particle_kirakira1")->restart();
}

void CSGacha::setTapVisible(bool visible) { need(getCsb(), "node_icon_tap")->setVisible(visible); }
