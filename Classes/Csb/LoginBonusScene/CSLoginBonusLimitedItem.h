#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "DataModel/Shop/BonusItemDTO.h"

// The large view of a special login bonus, with its description and a button to go on.
class CSLoginBonusLimitedItem : public BaseCsb {
public:
    explicit CSLoginBonusLimitedItem(std::string file = "loginbonus.csb") : BaseCsb(std::move(file)) {}
    bool init() override;
    void show(std::function<void()> onShown = {});         // lets the card appear, and then calls `onShown`
    CSBtnNext* getBtnNext() const { return _nextButton; }  // returns the card's button to go on
    // Shows the item on the card. The text below a room item is the item's description, and the text below any other
    // item is `message`.
    void updateUI(const BonusItemDTO& item, const std::string& message);

private:
    void showPicture(const BonusItemDTO& item);  // shows the item's picture, or a parcel if there is none

    CSBtnNext* _nextButton = nullptr;
    engine::RefPtr<engine::Node> _picture;
};
