#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "Module/UI/BaseCsb.h"

// The plate with a visitor's name.
class CSPopupRCName : public BaseCsb {
public:
    explicit CSPopupRCName(engine::Node* layoutNode) : BaseCsb("popup_RC_name.csb", layoutNode) {}
    bool init() override;
    void updateUI(CharaType chara);
    void updateUI(SubCharaType chara);

private:
    void setPlatePictures(const std::string& folder, const std::string& nameFile);
};
