#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// The name and description on a drawn item's card, with the buttons to place and to sell it.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* layoutNode) : BaseCsb("eve_comment_2.csb", layoutNode) {}
    void updateUI(const MakeOverItemDTO& item, bool hasButtons);  // true: leaves room for the buttons
    // Shows the buttons, and how many copies the player owns. The last copy cannot be sold, whatever `offersSale` says.
    void updateBtn(bool offersSale);  // `offersSale`: also shows the button that sells the item

    std::function<void()> onDeploy, onSell;  // called when the player wants to place or to sell the item

private:
    void addButtons();

    MakeOverItemDTO _item;
    CSBtnDescription* _buttons = nullptr;
};
