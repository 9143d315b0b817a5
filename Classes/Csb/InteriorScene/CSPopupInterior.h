#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"

// The popup that describes a room item that the player owns or could win. An owned item can be placed, and sold while
// there is more than one. A poster can be viewed at full size.
class CSPopupInterior : public BasePopup {
public:
    explicit CSPopupInterior(const MakeOverItemDTO& item, bool isViewOnly = false,
                             GimmickCharaShaderType shader = GimmickCharaShaderType::GrayUnlessSeen)
        : BasePopup(isViewOnly ? "popup_interior_view.csb" : "popup_interior.csb"), _item(item),
          _isViewOnly(isViewOnly), _shader(shader) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onDecide;  // called when the player wants to place the item
    std::function<void()> onTapSell;
    void setExpansiondButtonVisible(bool visible);  // the button shows a poster at full size

protected:
    void addBtnEvent() override;

private:
    void addButtons();        // to place and to sell the item
    void updateOwnedCount();  // also chooses the buttons, as the last copy cannot be sold
    CSBtnDescription::Type chooseButtons() const;
    void playCurtain(std::function<void()> onClosed);
    void onTapExpansion();   // closes a curtain to show the poster behind it
    void showExpansionUI();  // shows the poster at full size
    void addPosterCloseButton(engine::Widget* panel);
    void onTapBackToList();  // closes the poster

    MakeOverItemDTO _item;
    bool _isViewOnly;  // the player could win the item: shows it without buttons, and with the best visitors
    GimmickCharaShaderType _shader;
    CSBtnDescription* _buttons = nullptr;
    SimpleCsb* _fullSizePoster = nullptr;
};
