#include "Csb/SlotScene/CSSlotReel.h"
#include "Utils/Draw.h"
#include "engine/draw/Sprite.h"

using namespace engine;

std::string CSSlotReel::pictureOf(PicType picture, const char* look) {
    return "slot_pattern_0" + std::to_string(static_cast<int>(picture)) + look + ".png";
}

bool CSSlotReel::init() {
    BaseCsb::init();
    playAnimation("reel_default");
    fillStrip();
    return true;
}

// It repeats itself after five pictures, so that its end leads over to its beginning.
void CSSlotReel::fillStrip() {
    constexpr std::size_t length = 5;
    std::vector<int> pictures{0, 1, 2, 3, 4, 5, 6, 7};
    Draw::shuffle(pictures);
    Node* strip = need(getCsb(), "panel_mask/node_image_loop");
    for (std::size_t i = 0; i < strip->children().size(); ++i)
        need<Sprite>(strip, "pattern_" + std::to_string(i))
            ->setPicture(pictureOf(PicType(pictures[i % length]), "_blur"));
}

void CSSlotReel::showPictures(const ReelInfo& reel) {
    Node* pictures = need(getCsb(), "panel_mask/node_pattern");
    need<Sprite>(pictures, "pattern_1")->setPicture(pictureOf(reel.picture));
    need<Sprite>(pictures, "pattern_2")->setPicture(pictureOf(reel.sidePictures[0]));
    need<Sprite>(pictures, "pattern_0")->setPicture(pictureOf(reel.sidePictures[1]));
}

void CSSlotReel::start() {
    playAnimation("reel_start", false, [this] { keepTurning(); });
}

void CSSlotReel::stop() {
    playAnimation("reel_stop", false, [this] {
        playAnimation("reel_default");
        fillStrip();
    });
}
