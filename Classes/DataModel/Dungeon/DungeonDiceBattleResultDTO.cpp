#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Utils/TextNumberJson.h"

using TextNumberJson::member, TextNumberJson::numberIn, TextNumberJson::toJson;

static picojson::value toJson(const DungeonPartyParameterDTO& party) {
    return picojson::value(picojson::object{{"level", toJson(party.level)},
                                            {"totalExpToNextLevel", toJson(party.totalExpToNextLevel)},
                                            {"anotherExpToNextLevel", toJson(party.anotherExpToNextLevel)},
                                            {"atkBase", toJson(party.atkBase)},
                                            {"maxHpBase", toJson(party.maxHpBase)}});
}

// Despite its name, anotherExpToNextLevel is the experience that the party already has, out of totalExpToNextLevel.
static DungeonPartyParameterDTO readParty(const picojson::value& json) {
    DungeonPartyParameterDTO party;
    party.level = numberIn(json, "level").value_or(0);
    party.totalExpToNextLevel = numberIn(json, "totalExpToNextLevel").value_or(0);
    party.anotherExpToNextLevel = numberIn(json, "anotherExpToNextLevel").value_or(0);
    party.atkBase = numberIn<std::int64_t>(json, "atkBase").value_or(0);
    party.maxHpBase = numberIn<std::int64_t>(json, "maxHpBase").value_or(0);
    return party;
}

std::string DungeonDiceBattleResultDTO::serialize() const {
    return picojson::value(picojson::object{{"earnedItemCount", toJson(earnedItemCount)},
                                            {"earnedBonusItemCount", toJson(earnedBonusItemCount)},
                                            {"nextTotalItemCount", toJson(nextTotalItemCount)},
                                            {"rewardGroupId", toJson(rewardGroupId)},
                                            {"rewardDetailGroupId", toJson(rewardDetailGroupId)},
                                            {"prevPartyParamInfo", toJson(prevPartyParamInfo)},
                                            {"currPartyParamInfo", toJson(currPartyParamInfo)}})
        .serialize();
}

void DungeonDiceBattleResultDTO::parse(const std::string& text) {
    const picojson::value json = engine::parseJson(text);
    *this = {};
    earnedItemCount = numberIn(json, "earnedItemCount").value_or(0);
    earnedBonusItemCount = numberIn(json, "earnedBonusItemCount").value_or(0);
    nextTotalItemCount = numberIn(json, "nextTotalItemCount").value_or(0);
    rewardGroupId = numberIn(json, "rewardGroupId").value_or(0);
    rewardDetailGroupId = numberIn(json, "rewardDetailGroupId").value_or(0);
    prevPartyParamInfo = readParty(member(json, "prevPartyParamInfo"));
    currPartyParamInfo = readParty(member(json, "currPartyParamInfo"));
}
