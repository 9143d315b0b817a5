#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// The cell as a part of a row or a popup, which says in its own words what is new or in use.
class CSItemPanel : public CSMakeOverItem {
public:
    explicit CSItemPanel(engine::Node* drawn) : CSMakeOverItem(drawn) {}
    void setDTO(const MakeOverItemDTO& item) override;
    void initUIOfStoryPanel(const std::string& picture) { setItemImage(picture); }
};
