#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// The name and description on a drawn item's card, with the buttons to place and to sell the item.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* layoutNode) : BaseCsb("eve_comment_2.csb", layoutNode) {}
    // Shows the item's name and description. `hasButtons`: leaves room for the buttons that updateBtn() adds.
    void updateUI(const MakeOverItemDTO& item, bool hasButtons);
    // Shows how many copies the player owns, and the button that places the item. `offersSale`: also shows the button
    // that sells the item, unless the player has only one copy.
    void updateBtn(bool offersSale);

    std::function<void()> onDeploy, onSell;  // called when the player wants to place or to sell the item

private:
    void addButtons();  // adds the buttons to place and to sell the item

    MakeOverItemDTO _item;
    CSBtnDescription* _buttons = nullptr;
};
