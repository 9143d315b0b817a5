#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Utils/TextNumberJson.h"

// eachCount() and eachParameter() call visit(name, field) for each number, to write or to read it.
static void eachCount(auto& result, auto& visit) {
    visit("earnedItemCount", result.earnedItemCount);
    visit("earnedBonusItemCount", result.earnedBonusItemCount);
    visit("nextTotalItemCount", result.nextTotalItemCount);
    visit("rewardGroupId", result.rewardGroupId);
    visit("rewardDetailGroupId", result.rewardDetailGroupId);
}

static void eachParameter(auto& party, auto& visit) {
    visit("level", party.level);
    visit("totalExpToNextLevel", party.totalExpToNextLevel);
    visit("anotherExpToNextLevel", party.anotherExpToNextLevel);
    visit("atkBase", party.atkBase);
    visit("maxHpBase", party.maxHpBase);
}

static picojson::value toJson(const DungeonPartyParameterDTO& party) {
    picojson::object json;
    TextNumberJson::Writer write{json};
    eachParameter(party, write);
    return picojson::value(json);
}

static DungeonPartyParameterDTO partyFrom(const picojson::value& json) {
    DungeonPartyParameterDTO party;
    TextNumberJson::Reader read{json};
    eachParameter(party, read);
    return party;
}

std::string DungeonDiceBattleResultDTO::serialize() const {
    picojson::object json{{"prevPartyParamInfo", toJson(prevPartyParamInfo)},
                          {"currPartyParamInfo", toJson(currPartyParamInfo)}};
    TextNumberJson::Writer write{json};
    eachCount(*this, write);
    return picojson::value(json).serialize();
}

// Reads a text of serialize(): the reward of a won battle, and the party's values before and after the battle.
void DungeonDiceBattleResultDTO::parse(const std::string& text) {
    *this = {};
    picojson::value json = engine::parseJson(text);
    TextNumberJson::Reader read{json};
    eachCount(*this, read);  // reads the numbers of the reward
    prevPartyParamInfo = partyFrom(TextNumberJson::member(json, "prevPartyParamInfo"));
    currPartyParamInfo = partyFrom(TextNumberJson::member(json, "currPartyParamInfo"));
}
