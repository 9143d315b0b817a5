#pragma once
#include "Csb/Common/Party/CharaGrid.h"
#include "Element/Sugoroku/SGChara.h"

// A traveller's card for grids of three columns. It shows the figure, the number in the order of the party, the level,
// and whether the traveller is selected, pausing or at the goal.
class CSCharaPanel : public BaseCsb {
public:
    enum class State { Unselected, Selected, Paused, Goal, GoalUnselected, WithoutNumber, WithoutNumber2 };

    CSCharaPanel(int index, CharaType chara, State state, const CharaGrid& grid = {}, engine::Node* drawn = nullptr);
    bool init() override;
    void setState(State state);
    void setTouchEnabled(bool enabled);
    void updateLevelStr(int level);
    engine::Vec2 getCharaPanelPosition() const { return _grid.getCenter(_index); }

    SGChara* getChara() const { return _figure; }
    int getIndex() const { return _index; }
    void setIndex(int index);
    State getState() const { return _state; }
    CharaType getType() const { return _chara; }

protected:
    virtual void onTapPanel(engine::TouchPhase) {}
    virtual void initBGImage();
    virtual void initCharaCsb();
    void placeFigure(BaseChara* figure);
    std::string look() const;  // the name of the animation for the card's state

private:
    void initTextColors();

    int _index;
    CharaType _chara;
    State _state;
    CharaGrid _grid;
    SGChara* _figure = nullptr;
};
