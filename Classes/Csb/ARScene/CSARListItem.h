#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"

// One of the six places in an AR photo: the character in it, and a small button that empties the place.
class CSARListItem : public BaseCsb {
public:
    CSARListItem() : BaseCsb("AR_list_01.csb") {}
    bool init() override;
    void updateViewByDto(const ARImageDTO& chara);

    std::function<void()> onSelect, onCancel;
};
