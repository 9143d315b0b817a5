#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/SimpleCsb.h"

// Asks the player at a junction where to go. Around the party, there is an arrow for each road, and the number of
// remaining steps. In the tutorial, a hint explains the arrows. The arrow that leads to the goal is pink.
class CSBgArrow : public BaseCsb {
public:
    // The arrow in `directionToGoal` is pink. Both optional values may be null: then no arrow is pink, or there is no
    // number of steps.
    CSBgArrow(const std::vector<CaravanArrowInfo>& choices, std::optional<CaravanDirection> directionToGoal,
              std::optional<int> stepsLeft);
    bool init() override;

    std::function<void(Indication)> onChoose;
    void show(engine::Vec2 caravanPos);         // `caravanPos`: where the party is on the screen
    void hide(std::function<void()> onHidden);  // also removes this node
    // Call this when the board scrolls.
    void setCaravanPos(engine::Vec2 caravanPos);

private:
    void addArrow(const CaravanArrowInfo& info);
    void addStepCounter();
    void addTutorialHint();

    std::vector<CaravanArrowInfo> _choices;
    std::optional<CaravanDirection> _directionToGoal;
    std::optional<int> _stepsLeft;
    engine::Vec2 _firstCaravanPos;  // when the arrows appeared
    std::vector<CSMapArrow*> _arrows;
    SimpleCsb *_counter = nullptr, *_hint = nullptr;
};
