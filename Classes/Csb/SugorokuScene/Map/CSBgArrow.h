#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/SimpleCsb.h"

// At a junction, an arrow for each road, and the number of remaining steps.
class CSBgArrow : public BaseCsb {
public:
    // The arrow in `directionToGoal` is pink, to show the way. nullopt: none is.
    CSBgArrow(const std::vector<CaravanArrowInfo>& choices, std::optional<CaravanDirection> directionToGoal,
              std::optional<int> stepsLeft);
    bool init() override;

    std::function<void(Indication)> onChoose;
    void show(engine::Vec2 caravanPos);           // `caravanPos`: on the screen
    void hide(std::function<void()> onHidden);    // also removes this node
    void setCaravanPos(engine::Vec2 caravanPos);  // when the board scrolls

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
