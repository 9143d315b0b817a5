#include "Csb/Common/CSPopupPush.h"
#include "Csb/Common/CharaLooks.h"
#include "DataModel/CollaboBaseEntity.h"
#include "DataModel/Rows.h"
#include "Service/CollaborationService.h"
#include "engine/ui/Text.h"

using namespace engine;

// A character in the clothes of a collaboration asks in its words.
static std::string appeal(int charaId) {
    auto* collaboration = GameManager::getInstance()->getCollaborationSvc();
    if (collaboration->isCollaboCharaModeWithCharaIdInCollaboTerm(charaId))
        if (auto open = rowById<CollaboBaseEntity>(collaboration->getOpenCollaboId())) return open->notification_appeal;
    return GameManager::getInstance()->getWordParam().notification_appeal;
}

bool CSPopupPush::init() {
    BasePopup::init();
    constexpr int firstChara = 1;
    Node* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "Text_01")->setText(appeal(firstChara));
    auto* chara = make<OutlineGuideChara>(firstChara);
    need(window, "clipping/node_eve_chara")->addChild(chara);
    chara->showWait();
    return true;
}

void CSPopupPush::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(onClosed); });
}
