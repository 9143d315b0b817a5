#include "Csb/DiceBattle/DiceBattleHPGuage.h"
#include "engine/base/Frame.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

void DiceBattleHPGuage::initHP(std::int64_t max, std::int64_t current) {
    _max = max;
    show(current);
    _back->setPercent(_front->percent());
    setUpdating(false);
}

void DiceBattleHPGuage::show(std::int64_t hp) {
    hp = std::clamp<std::int64_t>(hp, 0, _max);
    _front->setPercent(_max > 0 ? 100 * static_cast<float>(hp) / static_cast<float>(_max) : 0);
    _numbers->setText(std::to_string(hp) + "/" + std::to_string(_max));
}

void DiceBattleHPGuage::updateCurrentHp(std::int64_t hp, int delayInFrames, std::function<void()> onEnded) {
    show(hp);
    _onSunk = std::move(onEnded);
    constexpr float framesPerSecond = 60;
    scheduleOnce(this, "drain", static_cast<float>(delayInFrames) / framesPerSecond, [this] { setUpdating(true); });
}

// After a hit, the front bar shows the remaining HP at once. The back bar sinks to it here, frame by frame, so that the
// player sees how much was lost.
void DiceBattleHPGuage::update(float seconds) {
    constexpr float percentPerSecond = 100;
    _back->setPercent(std::max(_back->percent() - percentPerSecond * seconds, _front->percent()));
    const bool isSinking = _back->percent() > _front->percent();
    if (isSinking) return;
    setUpdating(false);
    // `_onSunk` is cleared before the call, which may start another attack and so set it again.
    const auto onSunk = std::exchange(_onSunk, nullptr);
    notify(onSunk);
}
