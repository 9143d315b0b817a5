#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/SimpleCsb.h"

// Asks the player where to go: an arrow for each way around the party, the steps that are left, and for newcomers a
// word of explanation. The arrow that leads to the goal is pink.
class CSBgArrow : public BaseCsb {
public:
    CSBgArrow(const std::vector<CaravanArrowInfo>& ways, std::optional<CaravanDirection> wayToGoal,
              std::optional<int> stepsLeft);
    bool init() override;

    std::function<void(Indication)> onChoose;  // called as soon as an arrow is touched
    void show(engine::Vec2 caravan);
    void hide(Ended hidden);  // then removes itself
    // Makes all of it follow the party's position on the screen.
    void setCaravanPos(engine::Vec2 place);

private:
    std::vector<CaravanArrowInfo> _ways;
    std::optional<CaravanDirection> _wayToGoal;
    std::optional<int> _stepsLeft;
    engine::Vec2 _home;  // the party's position for which the step counter and the hint are laid out
    std::vector<CSMapArrow*> _arrows;
    SimpleCsb *_counter = nullptr, *_hint = nullptr;
};
