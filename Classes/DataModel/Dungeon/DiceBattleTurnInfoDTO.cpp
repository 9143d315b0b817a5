#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "Utils/StringUtil.h"
#include "Utils/TextNumberJson.h"
#include <stdexcept>

using picojson::value;
using TextNumberJson::member, TextNumberJson::numberIn, TextNumberJson::toJson;

// ---- Writing ----

static value toJson(const DiceBattleTurnStatusDTO& status) {
    return value(picojson::object{{"dmgType", toJson(status.dmgType)},
                                  {"dmg", toJson(status.dmg)},
                                  {"maxHp", toJson(status.maxHp)},
                                  {"currHp", toJson(status.currHp)},
                                  {"nextHp", toJson(status.nextHp)}});
}

static value toJson(const DiceBattleTurnSeqDTO& step) {
    return value(picojson::object{
        {"seqType", toJson(step.seqType)}, {"bossInfo", toJson(step.bossInfo)}, {"partyInfo", toJson(step.partyInfo)}});
}

// The save keeps this text, so that a restart shows the same turn again.
std::string DiceBattleTurnInfoDTO::serialize() const {
    picojson::array steps;
    for (const DiceBattleTurnSeqDTO& step : seqList) steps.push_back(toJson(step));
    picojson::object turn;
    turn["diceNumList"] = value(PWUtils::StringUtil::join_int(diceNumList, ","));
    turn["result"] = toJson(static_cast<int>(result));
    turn["seqList"] = value(steps);
    return value(turn).serialize();
}

// ---- Reading. Throws an exception if a part is missing or invalid ----

static DiceBattleTurnStatusDTO readStatus(const value& json) {
    return {.dmgType = numberIn(json, "dmgType").value(),
            .dmg = numberIn<std::int64_t>(json, "dmg").value(),
            .maxHp = numberIn<std::int64_t>(json, "maxHp").value(),
            .currHp = numberIn<std::int64_t>(json, "currHp").value(),
            .nextHp = numberIn<std::int64_t>(json, "nextHp").value()};
}

static DiceBattleTurnSeqDTO readStep(const value& json) {
    return {.seqType = numberIn(json, "seqType").value(),
            .bossInfo = readStatus(member(json, "bossInfo")),
            .partyInfo = readStatus(member(json, "partyInfo"))};
}

static std::vector<int> readDice(const value& json) {
    const std::vector<int> dice = PWUtils::StringUtil::split_int(json.get<std::string>(), ",");
    for (const int number : dice)
        if (number < 1 || number > 6) throw std::runtime_error("a die has no such side");
    return dice;
}

static DiceBattleTurnInfoDTO readTurn(const value& json) {
    DiceBattleTurnInfoDTO turn;
    turn.diceNumList = readDice(member(json, "diceNumList"));
    turn.result = DiceBattleResult(numberIn(json, "result").value());
    for (const value& step : member(json, "seqList").get<picojson::array>()) turn.seqList.push_back(readStep(step));
    return turn;
}

bool DiceBattleTurnInfoDTO::parse(const std::string& text) {
    try {
        *this = readTurn(engine::parseJson(text));
        return true;
    } catch (const std::exception&) {
        *this = {};
        return false;
    }
}
