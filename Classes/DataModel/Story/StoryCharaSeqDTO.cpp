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
    if (charaId <= lastOfParty) return PWUtils::StringUtil::format("real_%02d_%03d", charaId, clothesId);
    return PWUtils::StringUtil::format("npc_%02d_%03d", charaId - lastOfParty, clothesId);
}

// Finds the name and the files of a character in a story. For an unknown character, all stays empty.
StoryCharaSeqDTO::StoryCharaSeqDTO(int charaId, int clothesId) {
    // The ids up to lastOfParty are those of the party. The others continue with the characters of NpcEntity.
    const std::optional<std::string> knownName =
        charaId <= lastOfParty ? nameOf<CharaEntity>(charaId) : nameOf<NpcEntity>(charaId - lastOfParty);
    if (!knownName) {
        if (charaId > 0)  // 0 means that nobody is there
            engine::logWarning("Story character %d has no row", charaId);
        return;
    }
    // The files of the clothes, or even of the character, may only be in a newer version of the app.
    const bool hasClothes = engine::fileExists(figureOf(charaId, clothesId) + ".csb");
    if (!hasClothes) clothesId = usualClothes;
    const std::string file = figureOf(charaId, clothesId);
    if (engine::fileExists(file + ".csb")) csbName = file + ".csb";

    this->charaId = charaId;
    this->clothesId = clothesId;
    name = *knownName;
    imageName = file + ".png";
}
