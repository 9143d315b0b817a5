#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "GameManager.h"
#include "Service/Board/Road.h"

// The figure of one of the six travellers. It wears what the player chose, and looks where it walks.
class SGChara : public BaseChara {
public:
    explicit SGChara(CharaType chara, int clothesId = 0);  // 0: the player's choice
    bool init() override;
    void initClothes();  // puts on the clothes that the player has chosen since

    enum class Side { Left, Right };
    void lookAt(Side side);
    void walk(engine::IntervalAction* way);                         // perhaps while she is still on the way before
    void place(engine::Vec2 position, CaravanDirection direction);  // ends her walk
    void onEnter() override;
    void update(float seconds) override;

private:
    CharaType _chara;
    int _clothesId;
    float _lastX = 0;
    int _walks = 0;  // under way
};
