#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"

// The card for one of the six places in an AR photo. It shows the character who will stand there, and a small button
// that removes the character.
class CSARListItem : public BaseCsb {
public:
    CSARListItem() : BaseCsb("AR_list_01.csb") {}
    bool init() override;
    void updateViewByDto(const ARImageDTO& chara);  // shows this character, or an empty place

    std::function<void()> onSelect;     // called for a tap on the card
    std::function<void()> onTapRemove;  // called for a tap on the button that removes the character
};
