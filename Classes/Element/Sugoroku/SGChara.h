#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "GameManager.h"
#include "Service/Board/Road.h"

// The figure of one of the six travellers, in the clothes that the player has chosen. It looks in the direction in
// which it moves.
class SGChara : public BaseChara {
public:
    explicit SGChara(CharaType chara, int clothesId = 0);  // 0: the player's choice
    bool init() override;
    void initClothes();  // puts on the clothes that the player has chosen; call this after each change

    enum class Side { Left, Right };
    void lookAt(Side side);  // turns the figure to the left or right
    // Plays the walking animation during the movement. The next walk may begin before this one ends.
    void walk(engine::IntervalAction* movement);                    // also plays the walking animation
    void place(engine::Vec2 position, CaravanDirection direction);  // ends all walks, and puts the figure there at once
    void onEnter() override;
    void update(float seconds) override;

private:
    void onWalkEnded();

    CharaType _chara;
    int _clothesId;
    float _lastX = 0;
    int _runningWalks = 0;
};
