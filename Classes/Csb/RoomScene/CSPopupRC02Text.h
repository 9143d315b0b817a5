#pragma once
#include "Module/UI/BaseCsb.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

// The money for sending a sub character away: a text such as "+ 100", which floats up and fades out.
class CSPopupRC02Text : public BaseCsb {
public:
    explicit CSPopupRC02Text(engine::Node* layoutNode) : BaseCsb("popup_RC_02_text.csb", layoutNode) {}
    void show(std::int64_t reward) {
        engine::need<engine::Text>(getCsb(), "Text_01")->setText("+ " + PWUtils::StringUtil::commaFormat(reward));
        playAnimation("in");
    }
};
