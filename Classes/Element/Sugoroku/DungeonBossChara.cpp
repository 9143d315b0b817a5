#include "Element/Sugoroku/DungeonBossChara.h"
#include "Element/Sugoroku/SGChara.h"
#include "Service/Dungeon/DungeonService.h"
#include "Utils/StringUtil.h"

using namespace engine;
using PWUtils::StringUtil::padded;

static bool isTraveller(const DungeonBossCharaEntity& boss) { return boss.sd_chara_id <= 6; }

static std::string layoutOf(int eventId) {
    auto boss = dungeon()->getCurrBossCharaInfo(eventId);
    std::string number = padded(boss.sd_chara_id, 2) + ".csb";
    return isTraveller(boss) ? "chara_sd_" + number : "sub_chara_sd_e" + padded(eventId, 3) + "_" + number;
}

DungeonBossChara::DungeonBossChara(int eventId) : BaseChara(layoutOf(eventId)), _eventId(eventId) {}

bool DungeonBossChara::init() {
    auto boss = dungeon()->getCurrBossCharaInfo(_eventId);
    if (boss.id == 0 || !BaseChara::init()) return false;
    if (isTraveller(boss)) changeClothes(boss.sd_clothes_id);
    showSide(true);
    setFace(FaceType::Wait);
    addRescueChara();
    return true;
}

void DungeonBossChara::addRescueChara() {
    auto locked = dungeon()->getCurrRescueChara(_eventId);
    if (!locked) return;
    auto* chara = make<SGChara>(locked->first, locked->second);
    chara->setFace(FaceType::Expel);
    chara->place({300, 0}, CaravanDirection::LowerLeft);
    addChild(chara);
}
