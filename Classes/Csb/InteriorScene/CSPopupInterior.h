#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"

// Describes a thing for rooms that the player owns, or could win. What is owned can be placed, and sold while there is
// more than one. A poster can be looked at in full size.
class CSPopupInterior : public BasePopup {
public:
    explicit CSPopupInterior(const MakeOverItemDTO& item, bool isViewOnly = false,
                             GimmickCharaShaderType shader = GimmickCharaShaderType::GrayUnlessSeen)
        : BasePopup("popup_interior.csb"), _item(item), _isViewOnly(isViewOnly), _shader(shader) {}
    bool init() override;

    std::function<void()> onDecide, onTapSell;
    void updateDTO(const MakeOverItemDTO& item);  // after one was sold
    void setExpansiondButtonVisible(bool visible);

protected:
    void addBtnEvent() override;

private:
    void updateButtons();
    void onTapExpansion();
    void showExpansionUI();
    void onTapBackToList();

    MakeOverItemDTO _item;
    bool _isViewOnly;  // without buttons, and with the visitors who look best
    GimmickCharaShaderType _shader;
    CSBtnDescription* _buttons = nullptr;
    SimpleCsb* _expansion = nullptr;
};
