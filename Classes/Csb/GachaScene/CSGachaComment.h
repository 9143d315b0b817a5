#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// The name and description on a drawn item's card, with the buttons to place and to sell it.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* layoutNode) : BaseCsb("eve_comment_2.csb", layoutNode) {}
    void updateUI(const MakeOverItemDTO& item, bool hasButtons);  // without buttons, the text has more room
    // Shows the buttons, and how many copies the player owns. The last copy cannot be sold, whatever `offersSale` says.
    void updateBtn(bool offersSale);  // shows the buttons "place" and, if true, "sell"

    std::function<void()> onDeploy, onSell;

private:
    void addButtons();

    MakeOverItemDTO _item;
    CSBtnDescription* _buttons = nullptr;
};
