#include "Csb/Common/Party/CharaLooks.h"
#include "Service/Event/CollaborationService.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Layout.h"

std::string charaLayout(const std::string& kind, int charaId) {
    using PWUtils::StringUtil::padded;
    const std::string usualLayout = kind + "_" + padded(charaId, 2) + ".csb";
    // During a collaboration with another brand, a character in the brand's clothes plays one of the brand's roles.
    const bool playsRole = collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(charaId);
    if (!playsRole) return usualLayout;
    const std::string roleLayout = "u_sp_" + padded(collaboration()->getOpenCollaboId(), 3) + "_" + usualLayout;
    const bool isMissing = !engine::hasLayout(roleLayout);  // not every collaboration has figures of its own
    return isMissing ? usualLayout : roleLayout;
}

CollaboCharaEntity charaLines(int charaId) { return collaboration()->getLines(charaOf(charaId)); }
