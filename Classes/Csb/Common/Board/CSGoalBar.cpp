#include "Csb/Common/Board/CSGoalBar.h"
#include "Csb/Common/Party/CharaColors.h"
#include <algorithm>

void CSGoalBar::updateUI(const CharaDTO& chara) {
    const CharaColors colors = colorsOf(charaOf(chara.id));
    engine::need(getCsb(), "BG_color")->setColor(colors.light);
    engine::Node* bar = getProgressBar();
    bar->setColor(colors.strong);
    const auto neededExp = static_cast<float>(std::max(chara.nextLevelExp, 1));
    const float progress = std::min(1.f, static_cast<float>(chara.trip_exp) / neededExp);
    bar->setScale(progress, bar->scaleY());
}
