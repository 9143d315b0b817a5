#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"

// A room item that the player owns or could win. An owned one can be placed in a room, and copies can be sold, except
// the last one. A poster can be viewed at full size.
class CSPopupInterior : public BasePopup {
public:
    // `isViewOnly`: for a prize, which cannot be placed or sold. `shader`: which characters on the furniture are grey.
    explicit CSPopupInterior(const MakeOverItemDTO& item, bool isViewOnly = false,
                             GimmickCharaShaderType shader = GimmickCharaShaderType::GrayUnlessSeen)
        : BasePopup(isViewOnly ? "popup_interior_view.csb" : "popup_interior.csb"), _item(item),
          _isViewOnly(isViewOnly), _shader(shader) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onDecide;  // the player wants to place the item
    std::function<void()> onTapSell;
    // The button shows a poster at full size; it is hidden at first.
    void setExpansiondButtonVisible(bool visible);

protected:
    void addBtnEvent() override;

private:
    void addButtons();
    void updateInRoomSign();
    void updateButtons();
    CSBtnDescription::Type chooseButtons() const;
    void playCurtain(std::function<void()> onClosed);  // `onClosed`: the curtain hides the screen
    void onTapExpansion();
    void showExpansionUI();
    void addPosterCloseButton(engine::Widget* panel);
    void onTapBackToList();  // closes the poster

    MakeOverItemDTO _item;
    bool _isViewOnly;
    GimmickCharaShaderType _shader;
    CSBtnDescription* _buttons = nullptr;
    SimpleCsb* _fullSizePoster = nullptr;
};
