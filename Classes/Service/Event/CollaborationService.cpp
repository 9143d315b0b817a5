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
#include <algorithm>
#include <cstdlib>

using namespace PWUtils;

// ---- The period ----

std::vector<CollaboBaseEntity> CollaborationService::getCurrTermInfoList() const {
    const long resources = std::atol(player().resource_ver.c_str());
    return openRowsWhere<CollaboBaseEntity>([=](auto& row) { return row.collabo_resource_ver <= resources; });
}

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

// A role is what a character wears and says in a collaboration.
template <class Condition> static CollaboCharaEntity findRole(Condition condition) {
    const auto roles = rowsWhere<CollaboCharaEntity>(condition);
    return roles.empty() ? CollaboCharaEntity() : roles.front();
}

int CollaborationService::getCollaboIdIfCollaboClothesId(int charaId) const {
    return getCollaboIdIfCollaboClothesId(charaId, sugoroku()->getSelectedClothesId(charaOf(charaId)));
}

// The collaboration with another work to which these clothes belong; 0: none. There can be several, as after one has
// returned under a new id: then the open one counts.
int CollaborationService::getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const {
    const auto roles = rowsWhere<CollaboCharaEntity>([=](const CollaboCharaEntity& role) {
        return role.chara_id == charaId && role.collabo_clothes_id == clothesId;
    });
    if (roles.empty()) return 0;
    const int openCollaboId = getOpenCollaboId();
    const bool belongToOpenCollabo = std::ranges::count(roles, openCollaboId, &CollaboCharaEntity::collabo_id) > 0;
    return belongToOpenCollabo ? openCollaboId : roles.front().collabo_id;
}

// The id 0 stands for usual clothes.
bool CollaborationService::isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const {
    return collaboId != 0 && collaboId == getOpenCollaboId();
}
bool CollaborationService::isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const {
    return isCollaboCharaModeWithCollaboIdInCollaboTerm(getCollaboIdIfCollaboClothesId(charaId));
}

// Copies only the columns of CommonCharaLinesEntity.
static void copyLines(const CommonCharaLinesEntity& source, CommonCharaLinesEntity& target) { target = source; }

// What a character says and, in a collaboration, also what it wears.
CollaboCharaEntity CollaborationService::getCurrCollaboCharaData(CharaType type, int collaboId) const {
    const int charaId = idOf(type);
    CollaboCharaEntity role = findRole([=](const CollaboCharaEntity& candidate) {
        return candidate.collabo_id == collaboId && candidate.chara_id == charaId;
    });
    const bool hasRole = role.id != 0;
    if (!hasRole) copyLines(rowOrBlank<CharaEntity>(charaId), role);  // what the character says outside collaborations
    return role;
}

CollaboCharaEntity CollaborationService::getLines(CharaType chara) const {
    const bool wearsOpenCollabo = isCollaboCharaModeWithCharaIdInCollaboTerm(idOf(chara));
    return getCurrCollaboCharaData(chara, wearsOpenCollabo ? getOpenCollaboId() : 0);
}

// For the character selection. In a collaboration's clothes, describes the character's role there.
std::string CollaborationService::getIntroduction(CharaType chara) const {
    const int collaboId = getCollaboIdIfCollaboClothesId(idOf(chara));
    const bool wearsUsualClothes = collaboId == 0;
    if (wearsUsualClothes) return rowOrBlank<CharaEntity>(idOf(chara)).description;
    return rowOrBlank<ClothesEntity>(sugoroku()->getSelectedClothesId(chara)).description;
}

// What a character says when the player selects it. In clothes from an earlier collaboration, it may have to be silent.
std::optional<std::string> CollaborationService::getIntroductionVoice(CharaType chara) const {
    const int collaboId = getCollaboIdIfCollaboClothesId(idOf(chara));  // 0: the character wears usual clothes
    const bool isCollaboOver = collaboId != 0 && collaboId != getOpenCollaboId();
    if (isCollaboOver) {
        const CollaboBaseEntity collabo = rowOrBlank<CollaboBaseEntity>(collaboId);
        const bool isVoiceStillAllowed = collabo.is_play_collabo_chara_voice_in_chara_select;
        if (!isVoiceStillAllowed) return std::nullopt;
    }
    return getCurrCollaboCharaData(chara, collaboId).voice_chara_select;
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
    _playedName = getCollaboName();  // for the popup at the collaboration's end
    auto rows = rowsOf<PlayerCollaboEntity>(collaboId);
    const bool isFirstVisit = rows.empty();
    if (isFirstVisit) {
        PlayerCollaboEntity newRow;
        newRow.collabo_id = collaboId;
        PlayerDAO<PlayerCollaboEntity>::getInstance()->addRecord(newRow);
        rows = rowsOf<PlayerCollaboEntity>(collaboId);  // read again, since the database has chosen the row's id
    }
    if (!rows.empty()) _progress = rows.front();
}

// A collaboration begins with a story, which the player sees once.
void CollaborationService::moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                                    const std::function<void()>& onNoStory) {
    const CollaboBaseEntity* open = getOpenCollabo();
    const bool hasUnseenStory = open && _progress && !_progress->is_show_collabo_story;
    if (!hasUnseenStory) return onNoStory();
    prepareStory(*open, returnTo);
    onStory();  // opens the story's scene
}

void CollaborationService::prepareStory(const CollaboBaseEntity& collabo, SceneType returnTo) {
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Collaboration,
                                       {{StoryId, collabo.story_id}, {CollaboId, collabo.id}}, returnTo,
                                       /*callback=*/[this] { markStoryAsSeen(); });
}

// Called at the story's end: a player who closes the game before sees the story again at the next start.
void CollaborationService::markStoryAsSeen() {
    _progress->is_show_collabo_story = true;
    PlayerDAO<PlayerCollaboEntity>::getInstance()->updateData(*_progress);
}

template <class Party> static void dressForRole(Party& party, const CollaboCharaEntity& role) {
    for (auto& chara : party)
        if (chara.id == role.chara_id) chara.clothes_id = role.collabo_clothes_id;
}

// Only the six characters of the party can change their clothes.
static bool isForParty(const CollaboCharaEntity& role) {
    return role.chara_id >= idOf(CharaType::First) && role.chara_id <= idOf(CharaType::Sixth);
}

// In a collaboration, the characters put on the clothes of their roles. At its first start, all do so. Later, only
// those whose clothes the player does not own yet: new master data may have added some.
static std::vector<CollaboCharaEntity> findRolesToDress(const PlayerCollaboEntity& progress) {
    auto roles = rowsWhere<CollaboCharaEntity>([&progress](const CollaboCharaEntity& role) {
        return role.collabo_id == progress.collabo_id && isForParty(role);
    });
    const bool isFirstStart = !progress.has_gotten_collabo_clothes;
    if (isFirstStart) return roles;  // even if the player owns some of the clothes from an earlier collaboration
    std::erase_if(roles, [](auto& role) { return game()->_playerClothesMap.has(role.collabo_clothes_id); });
    return roles;
}

static void dressEventParty(const std::vector<CollaboCharaEntity>& roles) {
    std::vector<PlayerEventCharaEntity> party = events()->getPlayerEventCharaInfo();
    for (const CollaboCharaEntity& role : roles) dressForRole(party, role);
    events()->setPlayerEventCharaInfo(party);
}

// When the game starts during a collaboration, the player gets its clothes, and the characters put them on. Event
// boards have a separate party, which is only dressed while an event is open.
void CollaborationService::addCollaboClothesAndChangeCharaClothes() {
    if (!_progress) return;  // the title screen loads _progress, but only while a collaboration is open
    const bool isEventOpen = events()->isLatestEventMapOpen();
    if (isEventOpen) events()->initPlayerEventCharaList();  // creates the party for event boards if there is none
    // A role tells what a character wears in the collaboration.
    const std::vector<CollaboCharaEntity> roles = findRolesToDress(*_progress);
    if (roles.empty()) return;  // the player has all these clothes already

    std::set<int> clothes;
    for (const CollaboCharaEntity& role : roles) {
        clothes.insert(role.collabo_clothes_id);
        dressForRole(game()->_playerCharaList, role);  // the party of the main board
    }
    if (isEventOpen) dressEventParty(roles);
    _progress->has_gotten_collabo_clothes = true;
    Transaction transaction;
    game()->addPlayerClothes(clothes, /*isNew=*/false);
    game()->savePlayerData();
    PlayerDAO<PlayerCollaboEntity>::getInstance()->updateData(*_progress);
    transaction.commit();
}
