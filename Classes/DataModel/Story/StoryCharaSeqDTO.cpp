#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/NpcEntity.h"
#include "Utils/StringUtil.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"

template <class Row> static std::optional<std::string> nameOf(int id) {
    auto row = rowById<Row>(id);
    return row ? std::optional(row->name) : std::nullopt;
}

std::string StoryCharaSeqDTO::figureOf(int charaId, int clothesId) {
    const bool isInParty = charaId <= lastOfParty;
    return PWUtils::StringUtil::format("%s_%02d_%03d", isInParty ? "real" : "npc",
                                       isInParty ? charaId : charaId - lastOfParty, clothesId);
}

StoryCharaSeqDTO::StoryCharaSeqDTO(int charaId, int clothesId) {
    const bool isInParty = charaId <= lastOfParty;
    const int id = isInParty ? charaId : charaId - lastOfParty;
    const auto known = isInParty ? nameOf<CharaEntity>(id) : nameOf<NpcEntity>(id);
    if (!known) {
        if (charaId > 0) engine::logWarning("Story character %d has no row", charaId);
        return;
    }
    // A costume that only a newer app has is left off.
    if (!engine::fileExists(figureOf(charaId, clothesId) + ".csb")) clothesId = usualClothes;
    const std::string file = figureOf(charaId, clothesId);
    this->charaId = charaId;
    this->clothesId = clothesId;
    name = *known;
    if (engine::fileExists(file + ".csb")) csbName = file + ".csb";  // else she is a newer app's
    imageName = file + ".png";
}
