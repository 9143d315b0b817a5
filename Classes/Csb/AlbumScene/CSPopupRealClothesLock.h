#pragma once
#include "Module/UI/BasePopup.h"

// How to get a costume, said in a balloon.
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
