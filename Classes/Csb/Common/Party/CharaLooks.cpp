#include "Csb/Common/Party/CharaLooks.h"
#include "Service/Event/CollaborationService.h"
#include "Utils/StringUtil.h"

std::string charaLayout(const std::string& kind, int charaId) {
    std::string name = kind + "_" + PWUtils::StringUtil::padded(charaId, 2) + ".csb";
    if (!collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(charaId)) return name;
    return "u_sp_" + PWUtils::StringUtil::padded(collaboration()->getOpenCollaboId(), 3) + "_" + name;
}

CollaboCharaEntity charaLines(int charaId) { return collaboration()->getLines(charaOf(charaId)); }
