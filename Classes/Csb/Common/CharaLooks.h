#pragma once
#include "DataModel/CollaboCharaEntity.h"
#include "Module/UI/BaseCsb.h"

// The layout of that kind for a character, 1 to 6: charaLayout("eve_chara", 3) is "eve_chara_03.csb". While she wears
// the clothes of the open collaboration, it has one of its own.
std::string charaLayout(const std::string& kind, int charaId);

// What she says, and the voices that go with it; in those clothes, the lines of that role.
CollaboCharaEntity charaLines(int charaId);

// The party's leader, tall and with an outline, as she speaks to the player. Unseen until show().
class OutlineGuideChara : public OutlineSimpleCsb {
public:
    explicit OutlineGuideChara(int charaId) : OutlineSimpleCsb(charaLayout("eve_chara", charaId)) {}
    bool init() override;
    void show();
    void showWait() { playAnimation("wait", true); }
    void hide(Ended hidden = {});
};
