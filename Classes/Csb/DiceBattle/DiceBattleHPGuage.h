#pragma once
#include "engine/scene/Node.h"
#include <cstdint>
#include <functional>

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// The health of one side of a battle: a bar that jumps to the new value, another behind it that follows slowly, and the
// numbers.
class DiceBattleHPGuage : public engine::Node {
public:
    DiceBattleHPGuage(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers)
        : _front(front), _back(back), _numbers(numbers) {}
    void initHP(std::int64_t max, std::int64_t current);
    // The bar behind sets out after so many frames; `drained` comes when it has arrived.
    void updateCurrentHp(std::int64_t hp, int delay, std::function<void()> drained);
    void update(float seconds) override;

private:
    void show(std::int64_t hp);

    engine::LoadingBar *_front, *_back;
    engine::Text* _numbers;
    std::int64_t _max = 0;
    std::function<void()> _drained;
};
