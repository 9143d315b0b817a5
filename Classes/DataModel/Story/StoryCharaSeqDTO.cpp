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

static std::optional<std::string> findName(int charaId) {
    constexpr int lastOfParty = StoryCharaSeqDTO::lastOfParty;
    return charaId <= lastOfParty ? nameOf<CharaEntity>(charaId) : nameOf<NpcEntity>(charaId - lastOfParty);
}

std::string StoryCharaSeqDTO::figureOf(int charaId, int clothesId) {
    if (charaId <= lastOfParty) return PWUtils::StringUtil::format("real_%02d_%03d", charaId, clothesId);
    return PWUtils::StringUtil::format("npc_%02d_%03d", charaId - lastOfParty, clothesId);
}

static bool hasLayout(const std::string& figure) { return engine::fileExists(figure + ".csb"); }

// Finds the name and the files of a character in a story. For an unknown character, all stays empty.
StoryCharaSeqDTO::StoryCharaSeqDTO(int chara, int wantedClothes) {
    const std::optional<std::string> knownName = findName(chara);
    if (!knownName) {
        const bool isNobody = chara <= 0;
        if (!isNobody) engine::logWarning("Story character %d has no row", chara);
        return;
    }
    charaId = chara;
    name = *knownName;
    const bool hasClothes = hasLayout(figureOf(chara, wantedClothes));  // false if only a newer app has them
    clothesId = hasClothes ? wantedClothes : usualClothes;
    const std::string figure = figureOf(chara, clothesId);
    imageName = figure + ".png";
    if (hasLayout(figure)) csbName = figure + ".csb";  // otherwise, stories do not show the character
}
