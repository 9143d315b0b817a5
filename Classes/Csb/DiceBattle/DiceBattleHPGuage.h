#pragma once
#include "engine/scene/Node.h"
#include <cstdint>
#include <functional>

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// The HP of one side of a battle, in numbers and two bars. The front bar jumps to a new value; the back bar sinks
// slowly, and so shows the loss.
class DiceBattleHPGuage : public engine::Node {
public:
    DiceBattleHPGuage(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers)
        : _front(front), _back(back), _numbers(numbers) {}
    void initHP(std::int64_t max, std::int64_t current);  // without an animation
    // The back bar begins to sink after `delayInFrames`.
    void updateCurrentHp(std::int64_t hp, int delayInFrames, std::function<void()> onEnded);
    void update(float seconds) override;

private:
    void show(std::int64_t hp);

    engine::LoadingBar *_front, *_back;
    engine::Text* _numbers;
    std::int64_t _max = 0;
    std::function<void()> _onSunk;
};
