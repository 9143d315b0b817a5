#include "Csb/SlotScene/CSSlotReel.h"
#include "GameManager.h"
#include "engine/draw/Sprite.h"
#include <algorithm>

using namespace engine;

static std::string fileOf(PicType picture) {
    return "slot_pattern_0" + std::to_string(static_cast<int>(picture)) + ".png";
}

static std::string blurredFileOf(PicType picture) {
    return "slot_pattern_0" + std::to_string(static_cast<int>(picture)) + "_blur.png";
}

bool CSSlotReel::init() {
    BaseCsb::init();
    playAnimation("reel_default");
    initLoopItem();
    return true;
}

// Sets the pictures that run past while the reel turns.
void CSSlotReel::initLoopItem() {
    constexpr std::size_t pictureCount = 5;  // they repeat, so that the animation can begin anew without a jump
    const auto pictures = lottery()->getShuffledPictures();
    Node* strip = need(getCsb(), "panel_mask/node_image_loop");
    for (std::size_t i = 0; i < strip->children().size(); ++i) {
        const PicType picture = pictures[i % pictureCount];
        need<Sprite>(strip, "pattern_" + std::to_string(i))->setPicture(blurredFileOf(picture));
    }
}

// A reel that stands still shows three pictures. Only the one in the middle counts for the result.
void CSSlotReel::initStoppedItem(const ReelInfo& reel) {
    Node* pictures = need(getCsb(), "panel_mask/node_pattern");
    need<Sprite>(pictures, "pattern_1")->setPicture(fileOf(reel.picture));          // in the middle
    need<Sprite>(pictures, "pattern_2")->setPicture(fileOf(reel.sidePictures[0]));  // above
    need<Sprite>(pictures, "pattern_0")->setPicture(fileOf(reel.sidePictures[1]));  // below

    // A fourth picture, different from these, waits above them. It only comes into view when the reel starts to turn,
    // and so is blurred.
    auto others = lottery()->getShuffledPictures();
    for (PicType shown : {reel.picture, reel.sidePictures[0], reel.sidePictures[1]}) std::erase(others, shown);
    need<Sprite>(pictures, "pattern_3")->setPicture(blurredFileOf(others.back()));
}

void CSSlotReel::start() {
    initLoopItem();
    playAnimation("reel_start", [this] { turnAtFullSpeed(); });
}

void CSSlotReel::stop() {
    playAnimation("reel_stop", [this] { playAnimation("reel_default"); });
}
