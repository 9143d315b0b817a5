#pragma once
#include "Module/UI/BasePopup.h"

// A character says how to unlock a costume.
class CSPopupRealClothesLock : public BasePopup {
public:
    explicit CSPopupRealClothesLock(std::string hint)
        : BasePopup("album_001_chara_popup.csb"), _hint(std::move(hint)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    std::string _hint;
};
