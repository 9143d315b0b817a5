#pragma once
#include "Csb/Common/Party/CharaLooks.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/OutlineSimpleCsb.h"

// The party's leader, tall and with an outline, as she speaks to the player. Unseen until show().
class OutlineGuideChara : public OutlineSimpleCsb {
public:
    explicit OutlineGuideChara(int charaId) : OutlineSimpleCsb(charaLayout("eve_chara", charaId)) {}
    bool init() override;
    void waitInPlaceOf(engine::Node* placeholder);  // which leaves its layout
    void show();
    void showWait() { playAnimation("wait", true); }
    void hide(Ended hidden = {});
};
