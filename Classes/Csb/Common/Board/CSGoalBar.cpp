#include "Csb/Common/Board/CSGoalBar.h"
#include "Csb/Common/Party/CharaColors.h"
#include <algorithm>

void CSGoalBar::updateUI(const CharaDTO& chara) {
    auto colours = colorsOf(charaOf(chara.id));
    engine::need(getCsb(), "BG_color")->setColor(colours.background);
    engine::Node* bar = getProgressBar();
    bar->setColor(colours.bar);
    auto full = static_cast<float>(std::max(chara.nextLevelExp, 1));
    bar->setScale(std::min(1.f, static_cast<float>(chara.trip_exp) / full), bar->scaleY());
}
