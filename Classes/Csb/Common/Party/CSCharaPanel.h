#pragma once
#include "Csb/Common/Party/CharaGrid.h"
#include "Element/Sugoroku/SGChara.h"

// A character's card for grids of three columns. It shows the figure, the number in the order of the party, the level,
// and whether the character is selected, resting or at the goal.
class CSCharaPanel : public BaseCsb {
public:
    enum class State {
        Unselected,
        Selected,
        Paused,            // rests
        Goal,              // has reached the goal
        GoalUnselected,    // did not travel with the others to the goal
        WithoutNumber,     // shows no number, for cards that are not about the order of the party
        PaleWithoutNumber  // shows no number either, and has a paler background
    };

    CSCharaPanel(int index, CharaType chara, State state, const CharaGrid& grid = {},
                 engine::Node* layoutNode = nullptr);
    bool init() override;
    void setState(State state);  // shows whether the character is selected, resting or at the goal
    void setTouchEnabled(bool enabled);
    void updateLevelStr(int level);  // writes "Lv.12"
    engine::Vec2 getCharaPanelPosition() const { return _grid.getCardCenter(_index); }

    SGChara* getChara() const { return _figure; }  // returns the figure on the card
    int getIndex() const { return _index; }
    void setIndex(int index);  // writes the character's number in the party: 1 for the index 0
    State getState() const { return _state; }
    CharaType getType() const { return _chara; }

protected:
    virtual void onTapPanel(engine::TouchPhase) {}
    virtual void initBGImage();                    // shows the character's background
    virtual void initCharaCsb();                   // adds the character's figure
    void replacePlaceholderBy(BaseChara* figure);  // puts the figure on the card, in place of the layout's placeholder
    std::string getStateAnimation() const;

private:
    void initTextColors();  // writes the texts in the character's colours

    int _index;
    CharaType _chara;
    State _state;
    CharaGrid _grid;
    SGChara* _figure = nullptr;
};
