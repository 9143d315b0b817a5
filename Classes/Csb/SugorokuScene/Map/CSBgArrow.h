#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/SimpleCsb.h"

// Asks the player at a junction where to go. Around the party there is an arrow for each road, and the number of
// remaining steps; in the tutorial, also a hint. The arrow that leads to the goal is pink.
class CSBgArrow : public BaseCsb {
public:
    // `directionToGoal` makes one arrow pink, and `stepsLeft` adds a number. Both may be missing.
    CSBgArrow(const std::vector<CaravanArrowInfo>& choices, std::optional<CaravanDirection> directionToGoal,
              std::optional<int> stepsLeft);
    bool init() override;

    std::function<void(Indication)> onChoose;     // called with the chosen road when an arrow is touched
    void show(engine::Vec2 caravanPos);           // shows the arrows around the party, which is here on the screen
    void hide(std::function<void()> onHidden);    // hides the arrows, removes this node, and calls `onHidden`
    void setCaravanPos(engine::Vec2 caravanPos);  // moves the arrows with the party; call this when the board scrolls

private:
    void addArrow(const CaravanArrowInfo& info);
    void addStepCounter();
    void addTutorialHint();

    std::vector<CaravanArrowInfo> _choices;
    std::optional<CaravanDirection> _directionToGoal;
    std::optional<int> _stepsLeft;
    engine::Vec2 _firstCaravanPos;  // the party's position on the screen when the arrows appeared
    std::vector<CSMapArrow*> _arrows;
    SimpleCsb *_counter = nullptr, *_hint = nullptr;
};
