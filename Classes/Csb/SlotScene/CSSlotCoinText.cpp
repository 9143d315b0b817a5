#include "Csb/SlotScene/CSSlotCoinText.h"
#include "engine/ui/Text.h"

using namespace engine;

void CSSlotCoinText::show(std::int64_t medals) {
    if (medals == 0) return;
    constexpr Color won{254, 254, 173}, wonOutline{255, 156, 0}, lost{168, 247, 254}, lostOutline{0, 144, 255};
    const bool hasWon = medals > 0;
    const std::string sign = hasWon ? "+" : "";  // to_string() writes the minus
    auto* text = need<Text>(getCsb(), "Text_01");
    text->setText(sign + std::to_string(medals));
    text->setTextColor(hasWon ? won : lost);
    text->setOutline(hasWon ? wonOutline : lostOutline, text->outlineWidth());
    constexpr const char *rising = "hit_1", *falling = "hit_2";
    playAnimation(hasWon ? rising : falling, [this] { gotoFrameAndPause(0); });  // hides the number
}
