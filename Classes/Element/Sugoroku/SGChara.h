#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "GameManager.h"
#include "Service/Board/Road.h"

// The small figure of one of the six characters, which looks where it walks. SG is short for sugoroku, the board game.
class SGChara : public BaseChara {
public:
    explicit SGChara(CharaType chara, int clothesId = 0);  // clothesId 0: as the player has chosen
    bool init() override;
    void initClothes();  // puts on what the player has chosen, even if the constructor was given other clothes

    enum class Side { Left, Right };
    void lookAt(Side side);
    void walk(engine::IntervalAction* movement);
    void putAt(engine::Vec2 position, CaravanDirection direction);  // ends all walks
    void onEnter() override;
    void update(float seconds) override;

private:
    void onWalkEnded();

    CharaType _chara;
    int _clothesId;
    float _lastX = 0;
    int _runningWalks = 0;  // more than one when walks overlap
};
