#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// A drawn item's name and description, with the buttons to place and to sell it.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* layoutNode) : BaseCsb("eve_comment_2.csb", layoutNode) {}
    // `hasButtons`: leaves room for the buttons that updateBtn() adds.
    void updateUI(const MakeOverItemDTO& item, bool hasButtons);
    // `offersSale` has no effect if the item cannot be sold.
    void updateBtn(bool offersSale);

    std::function<void()> onDeploy, onSell;

private:
    void addButtons();

    MakeOverItemDTO _item;
    CSBtnDescription* _buttons = nullptr;
};
