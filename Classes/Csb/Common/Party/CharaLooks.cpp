#include "Csb/Common/Party/CharaLooks.h"
#include "Service/Event/CollaborationService.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Layout.h"

std::string charaLayout(const std::string& kind, int charaId) {
    std::string name = kind + "_" + PWUtils::StringUtil::padded(charaId, 2) + ".csb";
    if (!collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(charaId)) return name;
    std::string role = "u_sp_" + PWUtils::StringUtil::padded(collaboration()->getOpenCollaboId(), 3) + "_" + name;
    return engine::hasLayout(role) ? role : name;  // an app that has not been updated lacks those of a new role
}

CollaboCharaEntity charaLines(int charaId) { return collaboration()->getLines(charaOf(charaId)); }
