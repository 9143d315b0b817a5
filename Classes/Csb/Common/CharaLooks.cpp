#include "Csb/Common/CharaLooks.h"
#include "DataModel/Rows.h"
#include "Service/CollaborationService.h"

std::string charaLayout(const std::string& kind, int charaId) {
    std::string name = kind + "_0" + std::to_string(charaId) + ".csb";
    auto* collaboration = GameManager::getInstance()->getCollaborationSvc();
    if (!collaboration->isCollaboCharaModeWithCharaIdInCollaboTerm(charaId)) return name;
    std::string id = std::to_string(collaboration->getOpenCollaboId());
    return "u_sp_" + std::string(3 - std::min<std::size_t>(id.size(), 3), '0') + id + "_" + name;
}

CharaEntity charaLines(int charaId) { return rowById<CharaEntity>(charaId).value_or(CharaEntity()); }

bool OutlineGuideChara::init() {
    OutlineSimpleCsb::init();
    setVisible(false);
    return true;
}

void OutlineGuideChara::show() {
    playAnimation("in", false, [this] { showWait(); });
}

void OutlineGuideChara::hide(Ended hidden) {
    playAnimation("out", false, [this, hidden = std::move(hidden)] {
        setVisible(false);
        if (hidden) hidden();
    });
}
