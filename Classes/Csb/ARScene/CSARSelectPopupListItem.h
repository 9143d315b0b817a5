#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"

// A cell of CSARSelectPopup: the character in one of the clothes that she can wear in a photo.
class CSARSelectPopupListItem : public BaseCsb {
public:
    CSARSelectPopupListItem(ARImageDTO who, std::function<void()> onSelect)
        : BaseCsb("album_001_clothes_real_list.csb"), _who(std::move(who)), _onSelect(std::move(onSelect)) {}
    bool init() override;
    void setSelectedState(bool selected) { playAnimation(selected ? "03" : "01"); }

private:
    ARImageDTO _who;
    std::function<void()> _onSelect;
};
