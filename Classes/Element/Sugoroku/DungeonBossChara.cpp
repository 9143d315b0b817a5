#include "Element/Sugoroku/DungeonBossChara.h"
#include "Element/Sugoroku/SGChara.h"
#include "Service/Dungeon/DungeonService.h"
#include "Utils/StringUtil.h"

using namespace engine;
using PWUtils::StringUtil::padded;

// Ids up to 6 are the characters'. Any other boss has its own figure in each event.
static bool looksLikeCharacter(const DungeonBossCharaEntity& boss) { return boss.sd_chara_id <= 6; }

static std::string layoutOf(int eventId) {
    const DungeonBossCharaEntity boss = dungeon()->getCurrBossCharaInfo(eventId);
    const std::string figure = padded(boss.sd_chara_id, 2) + ".csb";
    return looksLikeCharacter(boss) ? "chara_sd_" + figure : "sub_chara_sd_e" + padded(eventId, 3) + "_" + figure;
}

DungeonBossChara::DungeonBossChara(int eventId) : BaseChara(layoutOf(eventId)), _eventId(eventId) {}

// The boss stands on its square until the party comes. Some bosses look like one of the six characters, but wear
// clothes of their own.
bool DungeonBossChara::init() {
    auto boss = dungeon()->getCurrBossCharaInfo(_eventId);
    if (boss.id == 0) return false;
    if (!BaseChara::init()) return false;
    if (looksLikeCharacter(boss)) changeClothes(boss.sd_clothes_id);  // others wear what their layout shows
    setClothesMirrored(/*isMirrored=*/true);  // shows the pieces of the clothes that are made for a mirrored figure
    setFace(FaceType::Wait);
    addCaptive();  // the character whom the boss holds captive, if any
    return true;
}

// Some bosses hold a character captive, whom the party frees by its win.
void DungeonBossChara::addCaptive() {
    const std::optional<DungeonService::Captive> captive = dungeon()->getCaptive(_eventId);
    if (!captive) return;
    auto* chara = make<SGChara>(captive->chara, captive->clothesId);
    chara->setFace(FaceType::Expel);  // surprised
    chara->putAt({300, 0}, CaravanDirection::LowerLeft);
    addChild(chara);
}
