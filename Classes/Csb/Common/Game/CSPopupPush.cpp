#include "Csb/Common/Game/CSPopupPush.h"
#include "Csb/Common/Party/OutlineGuideChara.h"
#include "DataModel/Event/CollaboBaseEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "Service/Event/CollaborationService.h"
#include "engine/ui/Text.h"

using namespace engine;

// The first character, whose figure is in the layout, asks the player to allow notifications. During a collaboration
// with another brand, the character does so in the brand's costume.
bool CSPopupPush::init() {
    BasePopup::init();
    constexpr int firstChara = 1;
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* appeal = need<Text>(window, "Text_01");
    appeal->setText(game()->getWordParam().notification_appeal);

    const bool isInCollaboration = collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(firstChara);
    if (isInCollaboration) {
        appeal->setText(collaboration()->getNotificationAppeal());
        auto* charaInCostume = make<OutlineGuideChara>(firstChara);
        charaInCostume->replacePlaceholder(need(window, "clipping/node_eve_chara/FileNode_4"));
    }
    return true;
}

void CSPopupPush::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClosed); });
}
