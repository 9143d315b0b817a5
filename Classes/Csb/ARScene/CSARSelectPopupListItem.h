#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"

// A costume in CSARSelectPopup.
class CSARSelectPopupListItem : public BaseCsb {
public:
    CSARSelectPopupListItem(ARImageDTO chara, std::function<void()> onSelect)
        : BaseCsb("album_001_clothes_real_list.csb"), _chara(std::move(chara)), _onSelect(std::move(onSelect)) {}
    bool init() override;
    void setSelectedState(bool selected);

private:
    ARImageDTO _chara;
    std::function<void()> _onSelect;
};
