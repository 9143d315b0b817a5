#include "GameManager.h"
#include "DataModel/Album/PlayerAlbumCharaEntity.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Board/TripExpEntity.h"
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Dungeon/RealCharaActionPatternEntity.h"
#include "DataModel/Event/PlayerEventStoryEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/CommonSearchPathEntity.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/News/PlayerAnnounceEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameEvents.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Album/ARService.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Casino/SlotLotteryService.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Event/EventService.h"
#include "Service/Event/RankAPIService.h"
#include "Service/Game/AdService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DebugService.h"
#include "Service/Game/SettingService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/News/AnnounceService.h"
#include "Service/News/NotiService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/CompensationService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ItemService.h"
#include "Service/Shop/ShopService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Service/Story/StoryListService.h"
#include "Utils/DEBUG_TRACE_LOG.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include <algorithm>

using PWUtils::TimeUtil::getNow;

static constexpr int mainCharacters = 6, storyCharacters = 16, theOneRow = 1;
// Never destroyed at the end of the process, which is then like one that is killed: the last save counts.
static auto& manager = *new std::unique_ptr<GameManager>;

// ---- Start ----

GameManager* GameManager::getInstance() {
    if (manager) return manager.get();
    // Set before loading, since the loading code may call getInstance().
    manager.reset(new GameManager);
    db::resumeSaving();
    DataMigrationService::getInstance()->adoptMovedData();
    DataMigrationService::getInstance()->restoreDamagedData();
    db::holdSavingWhile([] { return manager && manager->getIsPreventingSave(); });
    manager->loadPlayer();
    manager->_CommonService = engine::make<CommonService>();
    return manager.get();
}

void GameManager::destroy() { manager = nullptr; }

GameManager::GameManager()
    : _playerEntity(std::make_unique<PlayerEntity>()),
      _playerDataMigrationEntity(std::make_unique<PlayerDataMigrationEntity>()),
      _commonParam(std::make_unique<CommonParamEntity>()), _wordParam(std::make_unique<WordParamEntity>()),
      _sugorokuParam(std::make_unique<SugorokuParamEntity>()), _roomParam(std::make_unique<RoomParamEntity>()),
      _dungeonParam(std::make_unique<DungeonParamEntity>()) {
    _playerEntity->id = _playerDataMigrationEntity->id = theOneRow;
}

GameManager::~GameManager() {
    db::dropHeld();
    _isInitialized = canCallGMI = false;
}

void GameManager::loadPlayer() {
    createPlayerTables();
    auto* players = PlayerDAO<PlayerEntity>::getInstance();
    if (!players->getEntityDataById(theOneRow, *_playerEntity)) return db::stopSaving();
    std::string version = NativeExt::CommonNativeBridge::getAppVersion();
    if (version == _playerEntity->app_ver) return;
    _playerEntity->app_ver = version;
    players->updateData(*_playerEntity);
}

bool GameManager::init() {
    if (!db::isSaving() || !cacheMasterData().empty()) return false;
    _playerEntity->already_download_masterdata = true;
    Transaction together;  // opens the file once for the many tables that are read here
    fillNewPlayerTables();
    auto read = []<class Row>(Row& row) { SqliteDAOTmpl<Row>::getInstance()->getEntityDataById(theOneRow, row); };
    read(*_commonParam);
    read(*_wordParam);
    read(*_sugorokuParam);
    read(*_roomParam);
    read(*_dungeonParam);
    cachePlayerTables();

#define SERVICE(Class, getter)                                                                                         \
    if (!_##Class && !(_##Class = engine::make<Class>())) return false;
    GAME_SERVICES(SERVICE)
#undef SERVICE
    if (together.commit() != 0) return false;

    backFromTheBackground();
    initPlayerVolume();
    getAdSvc()->setDiceCount(_commonParam->ad_interstitial_show_diceroll_count);
    _playerEntity->last_master_loaded_at = _playerEntity->last_launched_at = getNow();
    getRoomSvc()->validateMakeOverItem();
    getRoomSvc()->recallMakeOverItem();
    getRoomSvc()->updateVisitPlan();
    getAlbumSvc()->deleteUnusedCaptureFile();
    restoreShareIncentive();
    return _isInitialized = true;
}

// Inserts a new player's characters, who are stored together so that a party is never incomplete, and album rows.
void GameManager::fillNewPlayerTables() {
    auto* characters = PlayerDAO<PlayerCharaEntity>::getInstance();
    if (characters->countAlldata() == 0) {
        const auto& clothes = allRows<ClothesEntity>();
        std::vector<PlayerCharaEntity> party;
        for (int id = 1; id <= mainCharacters; ++id) {
            auto isHers = [id](const ClothesEntity& piece) { return piece.chara_id == id; };
            auto first = std::find_if(clothes.begin(), clothes.end(), isHers);
            if (first == clothes.end()) {
                engine::logError("There are no clothes for character %d, who stays away from the party", id);
                continue;
            }
            PlayerCharaEntity& chara = party.emplace_back();
            chara.id = id;
            chara.state = true;
            chara.pos = static_cast<int>(charaOf(id));
            chara.clothes_id = first->id;
            chara.trip_level = 1;
        }
        characters->insertMultipleRecords(party, false);
    }
    auto* album = PlayerDAO<PlayerAlbumCharaEntity>::getInstance();
    if (album->countAlldata() != 0) return;
    std::vector<PlayerAlbumCharaEntity> pages(storyCharacters);
    for (int i = 0; i < storyCharacters; ++i) {
        pages[i].id = i + 1;
        pages[i].clothes_id = 1;
    }
    album->insertMultipleRecords(pages, false);
}

void GameManager::cachePlayerTables() {
    _playerGiftBoxList = allRows<PlayerGiftBoxEntity>();
    PlayerDAO<PlayerDataMigrationEntity>::getInstance()->getEntityDataById(theOneRow, *_playerDataMigrationEntity);
    cachePlayerCharaData();
    _playerRoomList.load();
    _playerClothesMap.load();
    _playerBgMap.load();
    _playerPosterMap.load();
    _playerAnnounceMap.load();
    _playerGachaHistoryMap.load();
    if (!_playerClothesMap.rows().empty()) return;
    std::set<int> first;
    for (const CharaEntity& chara : allRows<CharaEntity>()) first.insert(chara.default_clothes_id);
    addPlayerClothes(first, false);
}

void GameManager::cachePlayerCharaData() {
    const auto& levels = allRows<TripExpEntity>();
    _playerCharaList.clear();
    for (const PlayerCharaEntity& row : allRows<PlayerCharaEntity>())
        _playerCharaList.push_back({row, getExpForNextLevel(row), levels.empty() ? 0 : levels.back().level});
}

void GameManager::initPlayerVolume() {
    auto set = [](float& volume, float usual, float loudest) {
        volume = std::min(volume < 0 ? usual : volume, loudest);
    };
    set(_playerEntity->bgm_volume, _commonParam->default_bgm_volume, _commonParam->max_bgm_volume);
    set(_playerEntity->se_volume, _commonParam->default_se_volume, _commonParam->max_se_volume);
    set(_playerEntity->voice_volume, _commonParam->default_voice_volume, _commonParam->max_voice_volume);
}

void GameManager::backFromTheBackground() { getCommonSvc()->onStartPlaying(); }

void GameManager::addSearchPath() {
    DEBUG_TRACE_LOG trace;
    const std::string downloads = ResourceDownloadService::getUnzippedStoragePath();
    std::vector<std::string> paths;
    for (const CommonSearchPathEntity& row : allRows<CommonSearchPathEntity>()) {
        if (row.type == 2) paths.push_back(row.path);
        if (row.type != 3 && row.type != 4) continue;
        for (const std::string& folder : engine::foldersIn(downloads + row.path)) {
            const std::vector<std::string> layouts{"/res", "/res/images"}, events{"/sprite_maptip_event/res",
                                                                                  "/charaselect_BG",
                                                                                  "/lucky",
                                                                                  "/item",
                                                                                  "/popup",
                                                                                  "/ticket",
                                                                                  "/topic_item",
                                                                                  "/tmx"};
            for (const std::string& part : row.type == 3 ? layouts : events)
                paths.push_back(row.path + "/" + folder + part);
        }
    }
    if (paths.empty()) return;
    for (std::size_t i = 0, count = paths.size(); i < count; ++i) paths.push_back(downloads + paths[i]);
    engine::setSearchPaths(paths);
    ZutaUtils::Resource::addDefaultSearchPath("");
    ZutaUtils::Resource::addDefaultSearchPath(downloads);
}

// ---- Saving ----

// From a throw until the party stops, all saving is held back, in whichever table. The first save after that stores it
// together with the player's record.
void GameManager::storeTurn() {
    _isPreventingSave = false;
    savePlayerData();
}

void GameManager::savePlayerData() {
    if (_isPreventingSave) return;
    Transaction together;
    PlayerDAO<PlayerEntity>::getInstance()->updateData(*_playerEntity);
    if (!_playerCharaList.empty())
        PlayerDAO<PlayerCharaEntity>::getInstance()->insertMultipleRecords(
            {_playerCharaList.begin(), _playerCharaList.end()}, true);
    if (getEventSvc()) {
        getEventSvc()->savePlayerEventInfo();
        getEventSvc()->savePlayerEventCharaInfoList();
    }
    if (getCasinoSvc()) getCasinoSvc()->savePlayerCasinoData();
    together.commit();
    db::storeHeld();
}

void GameManager::savePlayerRoomData() { _playerRoomList.save(); }

void GameManager::savePlayerGiftBoxData() {
    PlayerDAO<PlayerGiftBoxEntity>::getInstance()->insertMultipleRecords(_playerGiftBoxList, true);
}

void GameManager::savePlayerDataMigrationData() {
    PlayerDAO<PlayerDataMigrationEntity>::getInstance()->updateData(*_playerDataMigrationEntity);
}

// ---- Characters ----

CharaDTO* GameManager::findPlayerChara(int id) {
    auto chara = std::ranges::find(_playerCharaList, id, &CharaDTO::id);
    return chara == _playerCharaList.end() ? nullptr : &*chara;
}

const CharaDTO& GameManager::getPlayerCharaInfo(int id) {
    static const CharaDTO nobody;
    const CharaDTO* chara = findPlayerChara(id);
    return chara ? *chara : nobody;
}

int GameManager::getExpForNextLevel(const PlayerCharaEntity& chara) const {
    const auto& levels = allRows<TripExpEntity>();
    auto isNext = [&chara](const TripExpEntity& level) { return level.level == chara.trip_level + 1; };
    auto next = std::find_if(levels.begin(), levels.end(), isNext);
    if (next != levels.end()) return next->exp;
    return levels.empty() ? 0 : levels.back().exp;
}

void GameManager::increaseLoveRate(int charaId, int amount) {
    CharaDTO* chara = findPlayerChara(charaId);
    if (!chara) return;
    chara->addLove(amount, _roomParam->love_rate_max);
    savePlayerData();
}

CommonRealCharaActionEntity GameManager::getRealCharaAction(int pattern, RealCharaActionType type) const {
    constexpr const char* names[] = {"DEFAULT", "CUTIN", "ATK", "DMG", "CRDMG", "MISS", "WIN", "LOSE"};
    const auto& rows = allRows<RealCharaActionPatternEntity>();
    for (const char* name : {names[static_cast<int>(type)], names[0]})
        for (const auto& row : rows)
            if (row.pattern_id == pattern && row.action == name) return {row.anim, row.pose, row.face};
    return {};
}

// ---- Possessions ----

void GameManager::addPlayerRoomInfoList(int roomId) {
    if (_playerRoomList.has(roomId)) return;
    PlayerRoomEntity room;
    room.id = roomId;
    room.bg_id = RoomService::firstWallpaper;
    _playerRoomList.add(room);
}

void GameManager::addPlayerClothes(const std::set<int>& clothes, bool isNew) {
    std::size_t before = _playerClothesMap.rows().size();
    for (int id : clothes)
        if (!_playerClothesMap.has(id)) _playerClothesMap.add({id, isNew});
    if (_playerClothesMap.rows().size() == before) return;
    _playerClothesMap.save();
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);
}

void GameManager::setPlayerClothesWatched(int clothes) {
    PlayerClothesEntity* piece = _playerClothesMap.find(clothes);
    if (!piece || !std::exchange(piece->isNew, false)) return;
    _playerClothesMap.save();
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);
}

// Opens again what was drawn on an earlier day. A draw of today keeps its mark: the login bonus may call this long
// after the day has changed.
void GameManager::clearDailyGachaFlgs() {
    constexpr std::int64_t day = 86'400;
    const std::int64_t dayEnd = common()->getTomorrowRecoverTime();
    _playerGachaHistoryMap.forEach([=](PlayerGachaHistoryEntity& row) {
        const bool isOfToday = row.daily_drawn_at >= dayEnd - day && row.daily_drawn_at < dayEnd;
        row.has_purchased_daily_gacha = row.has_purchased_daily_gacha && isOfToday;
    });
    _playerGachaHistoryMap.save();
}

bool GameManager::hasPlayerEventStory(int story, int event) const {
    return !rowsWhere<PlayerEventStoryEntity>([=](auto& seen) {
                return seen.story_id == story && seen.event_id == event;
            }).empty();
}

void GameManager::addPlayerEventStory(int story, int event) {
    if (!hasPlayerEventStory(story, event))
        PlayerDAO<PlayerEventStoryEntity>::getInstance()->addRecord({.story_id = story, .event_id = event});
}

void GameManager::increaseYen(std::int64_t amount, bool replanVisits) {
    changeBalance(_playerEntity->yen, amount);
    if (replanVisits && amount > 0) getRoomSvc()->updateVisitPlan();
}

bool GameManager::canShareIncentive() const { return _playerEntity->next_share_recover_at <= getNow(); }

// A reward for sharing during a turn on the board: given again if the game was killed before saving it.
static constexpr const char* sharedOnTheWay = "sharedOnTheWay";

void GameManager::giveShareIncentive() {
    if (!canShareIncentive()) return;
    _playerEntity->next_share_recover_at = getNow() + 3600L * _commonParam->share_incentive_interval;
    getSugorokuSvc()->increaseTicket(_commonParam->share_incentive_gift_count);
    if (_isPreventingSave)
        engine::store::set(sharedOnTheWay, static_cast<double>(_playerEntity->next_share_recover_at));
    savePlayerData();
}

void GameManager::restoreShareIncentive() {
    const bool isForgotten =
        engine::store::getDouble(sharedOnTheWay) > static_cast<double>(_playerEntity->next_share_recover_at);
    if (isForgotten) giveShareIncentive();
    engine::store::remove(sharedOnTheWay);
}

int GameManager::getFPS(bool isDiceRolling) const {
    const Quality quality = _playerEntity->quality;
    return quality == Quality::High || (quality == Quality::HighForDice && isDiceRolling) ? 60 : 30;
}

std::string GameManager::getSID() const {
    PlayerPurchaseEntity purchases;
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->getEntityDataById(theOneRow, purchases);
    return purchases.sid;
}

void GameManager::setSugorokuParam(const SugorokuParamEntity& param) { *_sugorokuParam = param; }

// ---- Unlock conditions ----

bool GameManager::isInTerm(const CommonUnlockEntity& schedule, std::int64_t time) const {
    return PWUtils::MasterUtil::isUnlocked(time, _playerEntity->app_ver, schedule);
}

bool GameManager::isForThisVersion(const std::string& oldest) const {
    return PWUtils::MasterUtil::isUnlockTargetAppVer(oldest, _playerEntity->app_ver);
}

bool GameManager::isReached(const std::string& wanted, int PlayerCharaEntity::* progress) const {
    if (wanted.empty()) return true;
    auto least = PWUtils::StringUtil::split_int(wanted, ",");
    return least.size() == mainCharacters && _playerCharaList.size() >= least.size() &&
           std::equal(least.begin(), least.end(), _playerCharaList.begin(),
                      [progress](int least, const CharaDTO& chara) { return chara.*progress >= least; });
}

bool GameManager::isUnlockedTripLevel(const std::string& levels) const {
    return isReached(levels, &PlayerCharaEntity::trip_level);
}
bool GameManager::isUnlockedLoveRate(const std::string& rates) const {
    return isReached(rates, &PlayerCharaEntity::love_rate);
}
