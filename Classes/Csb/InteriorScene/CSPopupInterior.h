#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"

// The popup that describes a room item that the player owns or could win. The player can place an owned item in a room,
// and sell copies except the last one. A poster can be viewed at full size.
class CSPopupInterior : public BasePopup {
public:
    // `isViewOnly`: the popup shows a prize, and has no buttons to place or to sell it. `shader`: which of the
    // characters on the furniture are grey.
    explicit CSPopupInterior(const MakeOverItemDTO& item, bool isViewOnly = false,
                             GimmickCharaShaderType shader = GimmickCharaShaderType::GrayUnlessSeen)
        : BasePopup(isViewOnly ? "popup_interior_view.csb" : "popup_interior.csb"), _item(item),
          _isViewOnly(isViewOnly), _shader(shader) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onDecide;   // called when the player wants to place the item
    std::function<void()> onTapSell;  // called when the player wants to sell a copy
    // Shows or hides the button that shows a poster at full size. At first, the button is hidden.
    void setExpansiondButtonVisible(bool visible);

protected:
    void addBtnEvent() override;

private:
    void addButtons();                                 // adds the buttons to place and to sell the item
    void updateInRoomSign();                           // shows or hides the sign that the item is in a room
    void updateButtons();                              // shows the buttons, and the number of owned copies
    CSBtnDescription::Type chooseButtons() const;      // returns which buttons to show: to place, to move or to sell
    void playCurtain(std::function<void()> onClosed);  // closes a curtain, calls `onClosed`, and opens the curtain
    void onTapExpansion();   // closes a curtain, shows the poster at full size, and opens the curtain
    void showExpansionUI();  // shows the poster at full size
    void addPosterCloseButton(engine::Widget* panel);
    void onTapBackToList();  // closes the poster

    MakeOverItemDTO _item;
    bool _isViewOnly;
    GimmickCharaShaderType _shader;
    CSBtnDescription* _buttons = nullptr;
    SimpleCsb* _fullSizePoster = nullptr;
};
