#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// The name and description on a drawn item's card, with the buttons to place and to sell the item.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* layoutNode) : BaseCsb("eve_comment_2.csb", layoutNode) {}
    // `hasButtons`: leaves room for the buttons that updateBtn() adds.
    void updateUI(const MakeOverItemDTO& item, bool hasButtons);
    // `offersSale`: also shows the button that sells the item, unless the player has only one copy.
    void updateBtn(bool offersSale);

    std::function<void()> onDeploy, onSell;

private:
    void addButtons();

    MakeOverItemDTO _item;
    CSBtnDescription* _buttons = nullptr;
};
