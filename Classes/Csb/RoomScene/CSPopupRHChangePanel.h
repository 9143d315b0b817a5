#pragma once
#include "Csb/Common/CSCharaPanel.h"
#include "DataModel/ARImageDTO.h"

// Anybody as a card: a traveller in some clothes, one of their friends, or a character of the stories.
class CSPopupRHChangePanel : public BaseCsb {
public:
    CSPopupRHChangePanel(const ARImageDTO& who, CSCharaPanel::State state, engine::Node* drawn = nullptr)
        : BaseCsb("CS_change.csb", drawn), _who(who), _state(state) {}
    bool init() override;
    std::function<void(const ARImageDTO&)> onSelect;
    void setTouchEnabled(bool enabled);  // off at first; lets the list below scroll

private:
    std::string getFolder() const;
    engine::Node* makeFigure(engine::Node* placeholder) const;

    ARImageDTO _who;
    CSCharaPanel::State _state;
};
