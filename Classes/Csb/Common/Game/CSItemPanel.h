#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// A CSMakeOverItem inside a row or popup, which shows "new" and "in use" itself.
class CSItemPanel : public CSMakeOverItem {
public:
    explicit CSItemPanel(engine::Node* drawn) : CSMakeOverItem(drawn) {}
    void setDTO(const MakeOverItemDTO& item) override;
    void initUIOfStoryPanel(const std::string& picture) { setItemImage(picture); }
};
