#include "Service/Event/CollaborationService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/CollaboWordParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Rows.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/OpenRows.h"
#include "Service/Story/StoryInvokeService.h"
#include "Utils/StringUtil.h"
#include "Utils/ZutaUtils.h"
#include <cstdlib>

using namespace PWUtils;

// ---- The period ----

std::vector<CollaboBaseEntity> CollaborationService::getCurrTermInfoList() const {
    const long resources = std::atol(player().resource_ver.c_str());
    return openRowsWhere<CollaboBaseEntity>([=](auto& row) { return row.collabo_resource_ver <= resources; });
}

const CollaboBaseEntity* CollaborationService::shown() const {
    if (!_shown)
        if (auto running = getCurrTermInfoList(); !running.empty()) _shown = running.front();
    return _shown ? &*_shown : nullptr;
}

int CollaborationService::getOpenCollaboId() const { return shown() ? shown()->id : 0; }
std::string CollaborationService::getCollaboName() const { return shown() ? shown()->collabo_name : ""; }

bool CollaborationService::isInCollaborationTerm() const {
    return common()->isMainTutorialFinished() && shown() && game()->isUnlockedCommon(*shown(), TimeUtil::getNow());
}

static std::string prompt(std::string CollaboWordParamEntity::* text, const std::string& name) {
    auto words = rowOrBlank<CollaboWordParamEntity>(1);
    return StringUtil::replaceWord(words.*text, "{collabo_title}", name);
}

std::string CollaborationService::getCollaboStartPrompt() const {
    return prompt(&CollaboWordParamEntity::collabo_start_prompt, getCollaboName());
}
std::string CollaborationService::getCollaboEndPrompt() const {
    return prompt(&CollaboWordParamEntity::collabo_end_prompt, _playedName);
}

// ---- Clothes, lines and names ----

template <class Wanted> static CollaboCharaEntity findChara(Wanted wanted) {
    auto found = rowsWhere<CollaboCharaEntity>(wanted);
    return found.empty() ? CollaboCharaEntity() : found.front();
}

int CollaborationService::getCollaboIdIfCollaboClothesId(int charaId) const {
    return getCollaboIdIfCollaboClothesId(charaId, sugoroku()->getSelectedClothesId(charaOf(charaId)));
}

// A collaboration that comes back as a new one may bring the same clothes: the open one counts.
int CollaborationService::getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const {
    auto wears = [=](auto& row) { return row.chara_id == charaId && row.collabo_clothes_id == clothesId; };
    auto isOpen = [=, open = getOpenCollaboId()](auto& row) { return wears(row) && row.collabo_id == open; };
    const int open = findChara(isOpen).collabo_id;
    return open != 0 ? open : findChara(wears).collabo_id;
}

bool CollaborationService::isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const {
    return collaboId != 0 && collaboId == getOpenCollaboId();
}
bool CollaborationService::isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const {
    return isCollaboCharaModeWithCollaboIdInCollaboTerm(getCollaboIdIfCollaboClothesId(charaId));
}

CollaboCharaEntity CollaborationService::getCurrCollaboCharaData(CharaType type, int collaboId) const {
    int charaId = idOf(type);
    auto lines = findChara([=](auto& row) { return row.collabo_id == collaboId && row.chara_id == charaId; });
    if (lines.id == 0) static_cast<CommonCharaLinesEntity&>(lines) = rowOrBlank<CharaEntity>(charaId);
    return lines;
}

CollaboCharaEntity CollaborationService::getLines(CharaType chara) const {
    bool plays = isCollaboCharaModeWithCharaIdInCollaboTerm(idOf(chara));
    return getCurrCollaboCharaData(chara, plays ? getOpenCollaboId() : 0);
}

CollaborationService::Introduction CollaborationService::getIntroduction(CharaType chara) const {
    const int role = getCollaboIdIfCollaboClothesId(idOf(chara));
    const std::string voice = getCurrCollaboCharaData(chara, role).voice_chara_select;
    if (role == 0) return {rowOrBlank<CharaEntity>(idOf(chara)).description, voice};
    const bool isHeard = isCollaboCharaModeWithCollaboIdInCollaboTerm(role) ||
                         rowOrBlank<CollaboBaseEntity>(role).is_play_collabo_chara_voice_in_chara_select;
    return {rowOrBlank<ClothesEntity>(sugoroku()->getSelectedClothesId(chara)).description,
            isHeard ? std::optional(voice) : std::nullopt};
}

std::string CollaborationService::getNotificationAppeal() const { return shown() ? shown()->notification_appeal : ""; }

std::string CollaborationService::getCollaboCharaNameIfCollaboStoryClothesId(int charaId, int clothesId) const {
    return findChara(
               [=](auto& row) { return row.chara_id == charaId && row.collabo_chara_story_clothes_id == clothesId; })
        .collabo_chara_name;
}

std::string CollaborationService::getCollaboCharaNameImagePath(int charaId, int collaboId) const {
    return PWUtils::StringUtil::format("u_sp_%03d/u_sp_%03d_CharaSelect_name_%02d.png", collaboId, collaboId, charaId);
}

template <class Row> static std::vector<Row> rowsOf(int collaboId) {
    return rowsWhere<Row>([collaboId](const Row& row) { return row.collabo_id == collaboId; });
}

std::vector<CollaboDiceSquareEntity> CollaborationService::getCollaboDiceRecoveryInfoList() const {
    return rowsOf<CollaboDiceSquareEntity>(getOpenCollaboId());
}
std::vector<CollaboLoginBonusPhraseEntity> CollaborationService::getCollaboLoginBonusPhraseInfoList() const {
    return rowsOf<CollaboLoginBonusPhraseEntity>(getOpenCollaboId());
}

void CollaborationService::playCollaboTitleVoice() const {
    ZutaUtils::Sound::playVoiceRandom(
        shown() ? StringUtil::split(shown()->voice_collabo_title, ",")
                : std::vector<std::string>{"06_11", "02_01", "02_15", "02_08", "02_04", "07_01"});
}

// ---- The player's progress ----

void CollaborationService::cachePlayerCollaboInfo() {
    int id = getOpenCollaboId();
    if (id == 0) return;
    _playedName = getCollaboName();
    auto find = [id, this] {
        auto rows = rowsOf<PlayerCollaboEntity>(id);
        if (!rows.empty()) _player = rows.front();
        return !rows.empty();
    };
    if (find()) return;
    PlayerCollaboEntity fresh;
    fresh.collabo_id = id;
    PlayerDAO<PlayerCollaboEntity>::getInstance()->addRecord(fresh);
    find();
}

void CollaborationService::moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                                    const std::function<void()>& onNoStory) {
    if (!_player || _player->is_show_collabo_story || !shown()) return onNoStory();
    auto told = [this] {
        if (!_player) return;  // the collaboration has ended meanwhile
        _player->is_show_collabo_story = true;
        PlayerDAO<PlayerCollaboEntity>::getInstance()->updateData(*_player);
    };
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Collaboration,
                                       {{StoryId, shown()->story_id}, {CollaboId, shown()->id}}, returnTo, told);
    onStory();
}

// Roles that are added while the collaboration runs come to everybody, and leave the others' clothes as they are.
void CollaborationService::addCollaboClothesAndChangeCharaClothes() {
    if (!_player) return;
    bool isEventOpen = events()->isLatestEventMapOpen();
    if (isEventOpen) events()->initPlayerEventCharaList();
    auto eventParty = events()->getPlayerEventCharaInfo();
    std::set<int> clothes;
    for (const CollaboCharaEntity& row : rowsOf<CollaboCharaEntity>(_player->collabo_id)) {
        auto dress = [&row](auto& party) {
            for (auto& chara : party)
                if (chara.id == row.chara_id) chara.clothes_id = row.collabo_clothes_id;
        };
        if (row.chara_id < 1 || row.chara_id > idOf(CharaType::Sixth)) continue;
        if (_player->has_gotten_collabo_clothes && game()->_playerClothesMap.has(row.collabo_clothes_id)) continue;
        clothes.insert(row.collabo_clothes_id);
        dress(game()->_playerCharaList);
        dress(eventParty);
    }
    if (clothes.empty()) return;
    if (isEventOpen) events()->setPlayerEventCharaInfo(eventParty);
    _player->has_gotten_collabo_clothes = true;
    Transaction together;
    game()->addPlayerClothes(clothes, false);
    game()->savePlayerData();
    PlayerDAO<PlayerCollaboEntity>::getInstance()->updateData(*_player);
    together.commit();
}
