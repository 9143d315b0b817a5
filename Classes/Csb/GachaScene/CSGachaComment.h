#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// The name and description on a drawn item's card, with the buttons to place and to sell it.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* drawn) : BaseCsb("eve_comment_2.csb", drawn) {}
    void updateUI(const MakeOverItemDTO& item, bool hasButtons);  // false leaves more room for the text
    // Shows the buttons and the player's current count. The last copy cannot be sold.
    void updateBtn(bool offersSale);

    std::function<void()> onDeploy, onSell;

private:
    void addButtons();

    MakeOverItemDTO _item;
    CSBtnDescription* _buttons = nullptr;
};
