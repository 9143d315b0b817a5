#pragma once
#include "engine/scene/Node.h"
#include <cstdint>
#include <functional>

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Shows the HP of one side of a battle as numbers and with two bars. The front bar jumps to each new value. The back
// bar sinks to the new value slowly, and so shows how much HP was lost.
class DiceBattleHPGuage : public engine::Node {
public:
    DiceBattleHPGuage(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers)
        : _front(front), _back(back), _numbers(numbers) {}
    void initHP(std::int64_t max, std::int64_t current);  // without an animation
    // The back bar begins to sink after `delayInFrames`, and `onEnded` is called when it has reached the new value.
    void updateCurrentHp(std::int64_t hp, int delayInFrames, std::function<void()> onEnded);
    void update(float seconds) override;

private:
    void show(std::int64_t hp);

    engine::LoadingBar *_front, *_back;
    engine::Text* _numbers;
    std::int64_t _max = 0;
    std::function<void()> _onSunk;
};
