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
    // `isViewOnly`: the popup shows a prize, without buttons to place or to sell it. `shader`: which of the characters
    // on the furniture are grey.
    explicit CSPopupInterior(const MakeOverItemDTO& item, bool isViewOnly = false,
                             GimmickCharaShaderType shader = GimmickCharaShaderType::GrayUnlessSeen)
        : BasePopup(isViewOnly ? "popup_interior_view.csb" : "popup_interior.csb"), _item(item),
          _isViewOnly(isViewOnly), _shader(shader) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onDecide;  // the player wants to place the item
    std::function<void()> onTapSell;
    // This button shows a poster at full size. At first, it is hidden.
    void setExpansiondButtonVisible(bool visible);

protected:
    void addBtnEvent() override;

private:
    void addButtons();
    void updateInRoomSign();
    void updateButtons();
    CSBtnDescription::Type chooseButtons() const;
    void playCurtain(std::function<void()> onClosed);  // calls `onClosed` while the curtain hides the screen
    void onTapExpansion();
    void showExpansionUI();  // shows the poster at full size
    void addPosterCloseButton(engine::Widget* panel);
    void onTapBackToList();  // closes the poster

    MakeOverItemDTO _item;
    bool _isViewOnly;
    GimmickCharaShaderType _shader;
    CSBtnDescription* _buttons = nullptr;
    SimpleCsb* _fullSizePoster = nullptr;
};
