#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "Utils/StringUtil.h"
#include "Utils/TextNumberJson.h"
#include <algorithm>

using picojson::value;
using TextNumberJson::member;

// Calls visit(name, field) for each number, to write or to read it.
static void eachNumber(auto& status, auto& visit) {
    visit("dmgType", status.dmgType);
    visit("dmg", status.dmg);
    visit("maxHp", status.maxHp);
    visit("currHp", status.currHp);
    visit("nextHp", status.nextHp);
}

static value toJson(const DiceBattleTurnStatusDTO& status) {
    picojson::object json;
    TextNumberJson::Writer write{json};
    eachNumber(status, write);
    return value(json);
}

static bool read(const value& json, DiceBattleTurnStatusDTO& status) {
    TextNumberJson::Reader reader{json};
    eachNumber(status, reader);
    return reader.isComplete;
}

static bool read(const value& json, DiceBattleTurnSeqDTO& step) {
    TextNumberJson::Reader reader{json};
    reader("seqType", step.seqType);
    return reader.isComplete && read(member(json, "bossInfo"), step.bossInfo) &&
           read(member(json, "partyInfo"), step.partyInfo);
}

// Reads a stored turn of a dice battle: the dice, the steps in which both sides attack, and the result. Returns false
// if a part is missing or invalid.
static bool read(const value& json, DiceBattleTurnInfoDTO& turn) {
    const value &dice = member(json, "diceNumList"), &steps = member(json, "seqList");
    int result = 0;
    TextNumberJson::Reader reader{json};
    reader("result", result);  // sets `result`, or clears isComplete
    const bool isComplete = reader.isComplete && dice.is<std::string>() && steps.is<picojson::array>();
    if (!isComplete) return false;
    turn.result = DiceBattleResult(result);
    turn.diceNumList = PWUtils::StringUtil::split_int(dice.get<std::string>(), ",");
    for (const value& step : steps.get<picojson::array>())
        if (!read(step, turn.seqList.emplace_back())) return false;
    auto isDie = [](int number) { return number >= 1 && number <= 6; };
    return std::all_of(turn.diceNumList.begin(), turn.diceNumList.end(), isDie);
}

// Writes the turn as a text. The save keeps it, so that a restart shows the same turn again.
std::string DiceBattleTurnInfoDTO::serialize() const {
    picojson::array steps;
    for (const DiceBattleTurnSeqDTO& step : seqList)
        steps.push_back(value(picojson::object{{"seqType", value(std::to_string(step.seqType))},
                                               {"bossInfo", toJson(step.bossInfo)},
                                               {"partyInfo", toJson(step.partyInfo)}}));
    return value(picojson::object{{"diceNumList", value(PWUtils::StringUtil::join_int(diceNumList, ","))},
                                  {"result", value(std::to_string(static_cast<int>(result)))},
                                  {"seqList", value(steps)}})
        .serialize();
}

bool DiceBattleTurnInfoDTO::parse(const std::string& text) {
    *this = {};
    if (read(engine::parseJson(text), *this)) return true;
    *this = {};
    return false;
}
