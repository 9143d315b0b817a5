#pragma once
#include "engine/scene/Node.h"
#include <cstdint>
#include <functional>

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// The HP gauge of one side of a battle: a bar that jumps to the new value, one behind it that follows slowly, and the
// numbers.
class DiceBattleHPGuage : public engine::Node {
public:
    DiceBattleHPGuage(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers)
        : _front(front), _back(back), _numbers(numbers) {}
    void initHP(std::int64_t max, std::int64_t current);
    // The rear bar starts after `delay` frames; `drained` is called when it has caught up.
    void updateCurrentHp(std::int64_t hp, int delay, std::function<void()> drained);
    void update(float seconds) override;

private:
    void show(std::int64_t hp);

    engine::LoadingBar *_front, *_back;
    engine::Text* _numbers;
    std::int64_t _max = 0;
    std::function<void()> _drained;
};
