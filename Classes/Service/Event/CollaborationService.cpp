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

// Null when none has run since the game's start.
const CollaboBaseEntity* CollaborationService::getOpenCollabo() const {
    if (!_openCollabo) {
        const auto running = getCurrTermInfoList();
        if (!running.empty()) _openCollabo = running.front();
    }
    return _openCollabo ? &*_openCollabo : nullptr;
}

int CollaborationService::getOpenCollaboId() const {
    const CollaboBaseEntity* open = getOpenCollabo();
    return open ? open->id : 0;
}
std::string CollaborationService::getCollaboName() const {
    const CollaboBaseEntity* open = getOpenCollabo();
    return open ? open->collabo_name : "";
}

bool CollaborationService::isInCollaborationTerm() const {
    if (!common()->isMainTutorialFinished()) return false;
    const CollaboBaseEntity* open = getOpenCollabo();
    return open && game()->isUnlockedCommon(*open, TimeUtil::getNow());
}

static std::string fillInTitle(const std::string& prompt, const std::string& title) {
    return StringUtil::replaceWord(prompt, "{collabo_title}", title);
}

std::string CollaborationService::getCollaboStartPrompt() const {
    return fillInTitle(rowOrBlank<CollaboWordParamEntity>(1).collabo_start_prompt, getCollaboName());
}
std::string CollaborationService::getCollaboEndPrompt() const {
    return fillInTitle(rowOrBlank<CollaboWordParamEntity>(1).collabo_end_prompt, _playedName);
}

// ---- Clothes, lines and names ----

// A role is what a character wears and says in a collaboration. Returns the first that matches, or a blank one.
template <class Condition> static CollaboCharaEntity findRole(Condition matches) {
    const auto roles = rowsWhere<CollaboCharaEntity>(matches);
    return roles.empty() ? CollaboCharaEntity() : roles.front();
}

int CollaborationService::getCollaboIdIfCollaboClothesId(int charaId) const {
    return getCollaboIdIfCollaboClothesId(charaId, sugoroku()->getSelectedClothesId(charaOf(charaId)));
}

// Several collaborations may have the same clothes, as when one returns under a new id. Then the open one counts.
int CollaborationService::getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const {
    const int openCollaboId = getOpenCollaboId();
    auto hasClothes = [=](const CollaboCharaEntity& role) {
        return role.chara_id == charaId && role.collabo_clothes_id == clothesId;
    };
    auto hasClothesAndIsOpen = [=](const CollaboCharaEntity& role) {
        return hasClothes(role) && role.collabo_id == openCollaboId;
    };
    const CollaboCharaEntity openRole = findRole(hasClothesAndIsOpen);
    return openRole.collabo_id != 0 ? openRole.collabo_id : findRole(hasClothes).collabo_id;
}

bool CollaborationService::isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const {
    return collaboId != 0 && collaboId == getOpenCollaboId();
}
bool CollaborationService::isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const {
    return isCollaboCharaModeWithCollaboIdInCollaboTerm(getCollaboIdIfCollaboClothesId(charaId));
}

CollaboCharaEntity CollaborationService::getCurrCollaboCharaData(CharaType type, int collaboId) const {
    const int charaId = idOf(type);
    CollaboCharaEntity role = findRole([=](const CollaboCharaEntity& candidate) {
        return candidate.collabo_id == collaboId && candidate.chara_id == charaId;
    });
    const bool hasRole = role.id != 0;
    if (!hasRole) static_cast<CommonCharaLinesEntity&>(role) = rowOrBlank<CharaEntity>(charaId);  // the usual lines
    return role;
}

CollaboCharaEntity CollaborationService::getLines(CharaType chara) const {
    const bool wearsOpenCollabo = isCollaboCharaModeWithCharaIdInCollaboTerm(idOf(chara));
    return getCurrCollaboCharaData(chara, wearsOpenCollabo ? getOpenCollaboId() : 0);
}

CollaborationService::Introduction CollaborationService::getIntroduction(CharaType chara) const {
    const int collaboId = getCollaboIdIfCollaboClothesId(idOf(chara));
    const std::string voice = getCurrCollaboCharaData(chara, collaboId).voice_chara_select;
    const bool wearsCollaboClothes = collaboId != 0;
    if (!wearsCollaboClothes) return {rowOrBlank<CharaEntity>(idOf(chara)).description, voice};

    const bool mayPlayVoice = isCollaboCharaModeWithCollaboIdInCollaboTerm(collaboId) ||
                              rowOrBlank<CollaboBaseEntity>(collaboId).is_play_collabo_chara_voice_in_chara_select;
    const std::string clothesDescription =
        rowOrBlank<ClothesEntity>(sugoroku()->getSelectedClothesId(chara)).description;
    return {clothesDescription, mayPlayVoice ? std::optional(voice) : std::nullopt};
}

std::string CollaborationService::getNotificationAppeal() const {
    const CollaboBaseEntity* open = getOpenCollabo();
    return open ? open->notification_appeal : "";
}

std::string CollaborationService::getCollaboCharaNameIfCollaboStoryClothesId(int charaId, int clothesId) const {
    const CollaboCharaEntity role = findRole([=](const CollaboCharaEntity& candidate) {
        return candidate.chara_id == charaId && candidate.collabo_chara_story_clothes_id == clothesId;
    });
    return role.collabo_chara_name;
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
    const std::vector<std::string> usualVoices{"06_11", "02_01", "02_15", "02_08", "02_04", "07_01"};
    const CollaboBaseEntity* open = getOpenCollabo();
    ZutaUtils::Sound::playVoiceRandom(open ? StringUtil::split(open->voice_collabo_title, ",") : usualVoices);
}

// ---- The player's progress ----

void CollaborationService::cachePlayerCollaboInfo() {
    const int collaboId = getOpenCollaboId();
    if (collaboId == 0) return;
    _playedName = getCollaboName();
    auto rows = rowsOf<PlayerCollaboEntity>(collaboId);
    if (rows.empty()) {
        PlayerCollaboEntity newRow;
        newRow.collabo_id = collaboId;
        PlayerDAO<PlayerCollaboEntity>::getInstance()->addRecord(newRow);
        rows = rowsOf<PlayerCollaboEntity>(collaboId);  // now with its id
    }
    if (!rows.empty()) _player = rows.front();
}

void CollaborationService::moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                                    const std::function<void()>& onNoStory) {
    const bool isStoryDue = _player && !_player->is_show_collabo_story;
    const CollaboBaseEntity* open = isStoryDue ? getOpenCollabo() : nullptr;
    if (!open) {
        onNoStory();
        return;
    }
    auto onStoryEnd = [this] {
        if (!_player) return;  // the collaboration has ended meanwhile
        _player->is_show_collabo_story = true;
        PlayerDAO<PlayerCollaboEntity>::getInstance()->updateData(*_player);
    };
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Collaboration,
                                       {{StoryId, open->story_id}, {CollaboId, open->id}}, returnTo, onStoryEnd);
    onStory();
}

template <class Party> static void dressForRole(Party& party, const CollaboCharaEntity& role) {
    for (auto& chara : party)
        if (chara.id == role.chara_id) chara.clothes_id = role.collabo_clothes_id;
}

// Gives the player the clothes of all roles, and dresses the characters in them. If new master data adds a role while
// the collaboration runs, only that one follows, and the other characters keep what they wear.
void CollaborationService::addCollaboClothesAndChangeCharaClothes() {
    if (!_player) return;
    const bool isEventOpen = events()->isLatestEventMapOpen();
    if (isEventOpen) events()->initPlayerEventCharaList();
    auto eventParty = events()->getPlayerEventCharaInfo();
    std::set<int> newClothes;
    for (const CollaboCharaEntity& role : rowsOf<CollaboCharaEntity>(_player->collabo_id)) {
        const bool isInParty = role.chara_id >= 1 && role.chara_id <= idOf(CharaType::Sixth);
        const bool wasGiven =
            _player->has_gotten_collabo_clothes && game()->_playerClothesMap.has(role.collabo_clothes_id);
        if (!isInParty || wasGiven) continue;
        newClothes.insert(role.collabo_clothes_id);
        dressForRole(game()->_playerCharaList, role);
        dressForRole(eventParty, role);
    }
    if (newClothes.empty()) return;

    if (isEventOpen) events()->setPlayerEventCharaInfo(eventParty);
    _player->has_gotten_collabo_clothes = true;
    Transaction together;
    game()->addPlayerClothes(newClothes, false);
    game()->savePlayerData();
    PlayerDAO<PlayerCollaboEntity>::getInstance()->updateData(*_player);
    together.commit();
}
