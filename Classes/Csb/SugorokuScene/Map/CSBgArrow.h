#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/SimpleCsb.h"

// Asks the player at a junction where to go. Around the party, there is an arrow for each road, and the number of
// remaining steps. In the tutorial, a hint explains the arrows. The arrow that leads to the goal is pink.
class CSBgArrow : public BaseCsb {
public:
    // The arrow in `directionToGoal` is pink. `stepsLeft` is the number of remaining steps. Either may be null: then no
    // arrow is pink, or there is no number.
    CSBgArrow(const std::vector<CaravanArrowInfo>& choices, std::optional<CaravanDirection> directionToGoal,
              std::optional<int> stepsLeft);
    bool init() override;

    std::function<void(Indication)> onChoose;   // called with the chosen road when an arrow is touched
    void show(engine::Vec2 caravanPos);         // shows the arrows; `caravanPos`: where the party is on the screen
    void hide(std::function<void()> onHidden);  // hides the arrows, removes this node, and calls `onHidden`
    // Moves the arrows with the party. Call this when the board scrolls.
    void setCaravanPos(engine::Vec2 caravanPos);

private:
    void addArrow(const CaravanArrowInfo& info);  // adds an arrow for one of the roads
    void addStepCounter();                        // adds the number of remaining steps
    void addTutorialHint();                       // adds the text that explains the arrows to a new player

    std::vector<CaravanArrowInfo> _choices;
    std::optional<CaravanDirection> _directionToGoal;
    std::optional<int> _stepsLeft;
    engine::Vec2 _firstCaravanPos;  // the party's position on the screen when the arrows appeared
    std::vector<CSMapArrow*> _arrows;
    SimpleCsb *_counter = nullptr, *_hint = nullptr;
};
