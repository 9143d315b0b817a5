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

    std::function<void()> onDecide, onTapSell;
    void setExpansiondButtonVisible(bool visible);  // the button that shows a poster in full size; hidden at first

protected:
    void addBtnEvent() override;

private:
    void updateOwnedCount();
    void onTapExpansion();
    void showExpansionUI();
    void onTapBackToList();

    MakeOverItemDTO _item;
    bool _isViewOnly;  // for an item that the player could win: without buttons, and with the best visitors
    GimmickCharaShaderType _shader;
    CSBtnDescription* _buttons = nullptr;
    SimpleCsb* _expansion = nullptr;
};
