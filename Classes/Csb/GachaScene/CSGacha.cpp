#include "Csb/GachaScene/CSGacha.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSGacha::init() {
    BaseCsb::init();
    _stars = addPart<SimpleCsb>(this, need(getCsb(), "node_gacha_star"), "gacha_star.csb");
    _comment = addPart<CSGachaComment>(this, need(getCsb(), "node_eve_comment_2"));
    return true;
}

// Prepares the card of a drawn item, which only appears in show().
void CSGacha::updateUI(const GachaItemDTO& item, const std::string& progress) {
    _rarity = item.getRarity();
    _isNew = item.isNewItem;
    showPicture(item);
    const bool isOnlyItem = progress.empty();             // else it is a text such as "3/10"
    _comment->updateUI(item, /*hasButtons=*/isOnlyItem);  // only a single item can be placed or sold from its card
    showRarityEffects();
    need(getCsb(), "NEW_text")->setVisible(_isNew);
    for (const char* sparkles : {"Particle_kirakira1", "Particle_kirakira2"})
        need(getCsb(), sparkles)->setVisible(false);  // until the item has appeared
    need<Text>(getCsb(), "Text_count")->setText(progress);
    setTapHintVisible(false);
}

void CSGacha::showPicture(const GachaItemDTO& item) {
    need(getCsb(), "card/clipping")->removeAllChildren();
    showItem(need(getCsb(), "card"), item, RMGimmickSample::Visitors::Chosen, GimmickCharaShaderType::None,
             RMGimmickSample::Gravity::Center);
}

void CSGacha::showRarityEffects() {
    const int stars = _rarity + 1;
    const bool hasSeveralStars = stars > 1, isRare = stars >= 3;
    need<Sprite>(getCsb(), "BG")->setPicture("images/gacha_BG_0" + std::to_string(stars) + ".png");
    for (const char* light : {"light_2", "Particle_paper01", "Particle_paper02", "Particle_paper03"})
        need(getCsb(), light)->setVisible(isRare);
    need(getCsb(), "Particle_star")->setVisible(hasSeveralStars);
}

// First the drawn item's card appears, and then the stars that tell how rare it is.
void CSGacha::show(Ended shown) {
    constexpr int framesUntilStars = 18, framesUntilSparkles = 60;
    _stars->gotoFrameAndPause(0);  // hides the stars until their animation begins
    playAnimation("in", [this, shown = std::move(shown)] {
        playWaitAnimation();
        shown();
    });
    need<Particles>(getCsb(), "Particle_star")->restart();
    const std::string starAnimation = PWUtils::StringUtil::padded(_rarity + 1, 2);
    fireAfterFrameCount(framesUntilStars, [this, starAnimation] { _stars->playAnimation(starAnimation); });
    if (_isNew) fireAfterFrameCount(framesUntilSparkles, [this] { playSparkles(); });
}

void CSGacha::skipEffect() {
    clearAllSpecificFrameEvents();
    playWaitAnimation();
    _stars->gotoEndFrameAndPause(PWUtils::StringUtil::padded(_rarity + 1, 2));
    if (_isNew) playSparkles();
}

void CSGacha::playWaitAnimation() {
    loopAnimation("wait");
    need(getCsb(), "Particle_kirakira2")->setVisible(_isNew);
}

void CSGacha::playSparkles() {
    need(getCsb(), "Particle_kirakira1")->setVisible(true);
    need<Particles>(getCsb(), "Particle_kirakira1")->restart();
}

void CSGacha::setTapHintVisible(bool visible) { need(getCsb(), "node_icon_tap")->setVisible(visible); }
