#pragma once
#include "engine/scene/Node.h"
#include <cstdint>
#include <functional>

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Shows the HP of one side of a battle: as numbers, as a bar that jumps to each new value, and as a second bar behind
// it that follows slowly.
class DiceBattleHPGuage : public engine::Node {
public:
    DiceBattleHPGuage(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers)
        : _front(front), _back(back), _numbers(numbers) {}
    void initHP(std::int64_t max, std::int64_t current);
    // The bar behind waits for `delay` frames. `ended` is called when it has reached the new value.
    void updateCurrentHp(std::int64_t hp, int delay, std::function<void()> ended);
    void update(float seconds) override;

private:
    void show(std::int64_t hp);

    engine::LoadingBar *_front, *_back;
    engine::Text* _numbers;
    std::int64_t _max = 0;
    std::function<void()> _ended;
};
