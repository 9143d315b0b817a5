#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// A CSMakeOverItem without the marks "new" and "in use", for rows and popups that show these elsewhere.
class CSItemPanel : public CSMakeOverItem {
public:
    explicit CSItemPanel(engine::Node* layoutNode) : CSMakeOverItem(layoutNode) {}
    void setDTO(const MakeOverItemDTO& item) override;
    void initUIOfStoryPanel(const std::string& picture) { setItemImage(picture); }  // shows a story's picture
};
