#pragma once
#include "Csb/Common/CSMakeOverItem.h"
#include "DataModel/GiftDTO.h"

// What a gift holds. Beside all that other cells show, these know the rewards of events.
class CSGift : public CSMakeOverItem {
public:
    CSGift(GiftDTO gift, engine::Node* drawn) : CSMakeOverItem(drawn), _gift(std::move(gift)) {}
    bool init() override;

private:
    GiftDTO _gift;
};

// A gift in the gift box: what it is, why it was given and when, and the button that takes it out.
class CSGiftRow : public BaseCsb {
public:
    CSGiftRow(GiftDTO gift, int index) : BaseCsb("menu_list_06.csb"), _gift(std::move(gift)), _index(index) {}
    bool init() override;
    std::function<void(int index)> onTapReceive;  // once

private:
    void writeTexts();

    GiftDTO _gift;
    int _index;
};
