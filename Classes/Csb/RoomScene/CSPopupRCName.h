#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "Module/UI/BaseCsb.h"

// The plate with a visitor's name. Each visitor has pictures of their own for it.
class CSPopupRCName : public BaseCsb {
public:
    explicit CSPopupRCName(engine::Node* drawn) : BaseCsb("popup_RC_name.csb", drawn) {}
    bool init() override;
    void updateUI(CharaType chara);
    void updateUI(SubCharaType chara);

private:
    void setPictures(const std::string& folder, const std::string& name);
};
