#pragma once
#include "Csb/Common/Party/CharaGrid.h"
#include "Element/Sugoroku/SGChara.h"

class CSCharaPanel : public BaseCsb {
public:
    enum class State {
        Unselected,
        Selected,
        Paused,
        Goal,
        GoalUnselected,  // did not travel with the others to the goal
        WithoutNumber,   // for cards that are not about the order of the party
        PaleWithoutNumber
    };

    CSCharaPanel(int index, CharaType chara, State state, const CharaGrid& grid = {},
                 engine::Node* layoutNode = nullptr);
    bool init() override;
    void setState(State state);
    void setTouchEnabled(bool enabled);
    void updateLevelStr(int level);
    engine::Vec2 getCharaPanelPosition() const { return _grid.getCardCenter(_index); }

    SGChara* getChara() const { return _figure; }
    int getIndex() const { return _index; }
    void setIndex(int index);
    State getState() const { return _state; }
    CharaType getType() const { return _chara; }

protected:
    virtual void onTapPanel(engine::TouchPhase) {}
    virtual void initBGImage();
    virtual void initCharaCsb();
    void replacePlaceholderBy(BaseChara* figure);
    std::string getStateAnimation() const;

private:
    void initTextColors();

    int _index;
    CharaType _chara;
    State _state;
    CharaGrid _grid;
    SGChara* _figure = nullptr;
};
