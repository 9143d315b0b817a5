#include "Csb/Common/Party/CharaLooks.h"
#include "Service/Event/CollaborationService.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Layout.h"

// Returns the layout file in which a character appears, such as "eve_chara_03.csb". During a collaboration with another
// brand, a character in the brand's clothes plays a role from the brand, and has another layout.
std::string charaLayout(const std::string& kind, int charaId) {
    using PWUtils::StringUtil::padded;
    const std::string usualLayout = kind + "_" + padded(charaId, 2) + ".csb";
    const bool playsRole = collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(charaId);
    if (!playsRole) return usualLayout;
    const std::string roleLayout = "u_sp_" + padded(collaboration()->getOpenCollaboId(), 3) + "_" + usualLayout;
    const bool isAppTooOld = !engine::hasLayout(roleLayout);
    return isAppTooOld ? usualLayout : roleLayout;
}

CollaboCharaEntity charaLines(int charaId) { return collaboration()->getLines(charaOf(charaId)); }
