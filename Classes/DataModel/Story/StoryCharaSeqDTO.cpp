#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/NpcEntity.h"
#include "Utils/StringUtil.h"
#include "engine/base/Log.h"

StoryCharaSeqDTO::StoryCharaSeqDTO(int charaId, int clothesId) {
    const bool isInParty = charaId <= lastOfParty;
    const int id = isInParty ? charaId : charaId - lastOfParty;
    auto nameOf = [id]<class Row>(Row) -> std::optional<std::string> {
        auto row = rowById<Row>(id);
        return row ? std::optional(row->name) : std::nullopt;
    };
    auto known = isInParty ? nameOf(CharaEntity()) : nameOf(NpcEntity());
    if (!known) {
        if (charaId > 0) engine::logWarning("Story character %d has no row", charaId);
        return;
    }
    const std::string file = PWUtils::StringUtil::format("%s_%02d_%03d", isInParty ? "real" : "npc", id, clothesId);
    this->charaId = charaId;
    this->clothesId = clothesId;
    name = *known;
    csbName = file + ".csb";
    imageName = file + ".png";
}
