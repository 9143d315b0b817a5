#pragma once
#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Csb/Common/Party/CharaLooks.h"
#include "Module/UI/BaseCsb.h"

// The tall, outlined figure of a character who speaks to the player. Hidden until show() or replacePlaceholder().
class OutlineGuideChara : public OutlineSimpleCsb {
public:
    explicit OutlineGuideChara(int charaId) : OutlineSimpleCsb(charaLayout("eve_chara", charaId)) {}
    bool init() override;
    void replacePlaceholder(engine::Node* placeholder);
    void show();
    void showWait() { loopAnimation("wait"); }
    void hide(Ended hidden = {});
};
