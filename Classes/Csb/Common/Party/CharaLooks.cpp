#include "Csb/Common/Party/CharaLooks.h"
#include "Service/Event/CollaborationService.h"

std::string charaLayout(const std::string& kind, int charaId) {
    std::string name = kind + "_0" + std::to_string(charaId) + ".csb";
    if (!collaboration()->isCollaboCharaModeWithCharaIdInCollaboTerm(charaId)) return name;
    std::string id = std::to_string(collaboration()->getOpenCollaboId());
    return "u_sp_" + std::string(3 - std::min<std::size_t>(id.size(), 3), '0') + id + "_" + name;
}

CollaboCharaEntity charaLines(int charaId) { return collaboration()->getLines(charaOf(charaId)); }
