#include "Csb/SlotScene/CSSlotReel.h"
#include "GameManager.h"
#include "engine/draw/Sprite.h"
#include <algorithm>

using namespace engine;

static std::string fileOf(PicType picture, const char* look = "") {
    return "slot_pattern_0" + std::to_string(static_cast<int>(picture)) + look + ".png";
}

bool CSSlotReel::init() {
    BaseCsb::init();
    playAnimation("reel_default");
    initLoopItem();
    return true;
}

// The strip repeats itself after five pictures, so that its end leads over to its beginning.
void CSSlotReel::initLoopItem() {
    constexpr std::size_t length = 5;
    const auto pictures = lottery()->getShuffledPictures();
    Node* strip = need(getCsb(), "panel_mask/node_image_loop");
    for (std::size_t i = 0; i < strip->children().size(); ++i)
        need<Sprite>(strip, "pattern_" + std::to_string(i))->setPicture(fileOf(pictures[i % length], "_blur"));
}

void CSSlotReel::initStoppedItem(const ReelInfo& reel) {
    Node* pictures = need(getCsb(), "panel_mask/node_pattern");
    need<Sprite>(pictures, "pattern_1")->setPicture(fileOf(reel.picture));
    need<Sprite>(pictures, "pattern_2")->setPicture(fileOf(reel.sidePictures[0]));
    need<Sprite>(pictures, "pattern_0")->setPicture(fileOf(reel.sidePictures[1]));
    auto others = lottery()->getShuffledPictures();
    for (PicType shown : {reel.picture, reel.sidePictures[0], reel.sidePictures[1]}) std::erase(others, shown);
    need<Sprite>(pictures, "pattern_3")->setPicture(fileOf(others.back(), "_blur"));
}

void CSSlotReel::start() {
    initLoopItem();
    playAnimation("reel_start", false, [this] { keepTurning(); });
}

void CSSlotReel::stop() {
    playAnimation("reel_stop", false, [this] { playAnimation("reel_default"); });
}
