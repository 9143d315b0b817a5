#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// What a thing is called and what it does, on the card of the draw, with the buttons to place and to sell it.
class CSGachaComment : public BaseCsb {
public:
    explicit CSGachaComment(engine::Node* drawn) : BaseCsb("eve_comment_2.csb", drawn) {}
    void updateUI(const MakeOverItemDTO& item);
    // Shows the buttons, with how many the player has now. The only one is never for sale.
    void updateBtn(bool maySell);

    std::function<void()> onDeploy, onSell;

private:
    MakeOverItemDTO _item;
    CSBtnDescription* _buttons = nullptr;
};
