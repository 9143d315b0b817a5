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

static constexpr int mainCharacterCount = 6, storyCharacterCount = 16;
static constexpr int onlyRowId = 1;

// Not destroyed when the process ends, as the destructor would use the save's file after SQLite has shut down.
static std::unique_ptr<GameManager>& manager = *new std::unique_ptr<GameManager>;

// ---- Start ----

GameManager* GameManager::getInstance() {
    if (!manager) start();
    return manager.get();
}

// The first step when the game starts or restarts. init() follows when the master data is there.
void GameManager::start() {
    // First, as the steps below call getInstance(), which would call start() again.
    manager.reset(new GameManager);
    db::resumeSaving();                                     // an error may have stopped the saving
    DataMigrationService::getInstance()->adoptMovedData();  // if the player has moved data here from another device
    DataMigrationService::getInstance()->restoreDamagedData();
    // During a turn on the board, nothing is written to the tables.
    db::holdWritesWhile([] { return manager && manager->getIsPreventingSave(); });
    manager->loadPlayer();
    manager->_CommonService = engine::make<CommonService>();  // the first screens need it; init() creates the others
}

void GameManager::destroy() { manager = nullptr; }

// All records are blank until loadPlayer() and init() fill them.
GameManager::GameManager()
    : _playerEntity(std::make_unique<PlayerEntity>()),
      _playerDataMigrationEntity(std::make_unique<PlayerDataMigrationEntity>()),
      _commonParam(std::make_unique<CommonParamEntity>()), _wordParam(std::make_unique<WordParamEntity>()),
      _sugorokuParam(std::make_unique<SugorokuParamEntity>()), _roomParam(std::make_unique<RoomParamEntity>()),
      _dungeonParam(std::make_unique<DungeonParamEntity>()) {
    _playerEntity->id = _playerDataMigrationEntity->id = onlyRowId;
}

GameManager::~GameManager() {
    db::undoHeldWrites();  // forgets the changes of an unfinished turn on the board
    _isInitialized = canCallGMI = false;
}

void GameManager::loadPlayer() {
    createPlayerTables();  // also adds the record of a new player
    auto* players = PlayerDAO<PlayerEntity>::getInstance();
    const bool isLoaded = players->getEntityDataById(onlyRowId, *_playerEntity);
    if (!isLoaded) {
        db::stopSaving();  // else a blank record would replace the one that cannot be read
        return;
    }
    const std::string appVersion = NativeExt::CommonNativeBridge::getAppVersion();
    if (appVersion == _playerEntity->app_ver) return;
    _playerEntity->app_ver = appVersion;
    players->updateData(*_playerEntity);
}

// Called when the master data has been downloaded. Loads all other data, and creates the services.
bool GameManager::init() {
    if (db::hasSavingStopped()) return false;
    const bool isMasterDataComplete = cacheMasterData();
    if (!isMasterDataComplete) return false;
    _playerEntity->already_download_masterdata = true;  // from now on, the game also starts if a download fails
    Transaction transaction;  // opens the file only once; if this function fails, nothing is written
    fillNewPlayerTables();
    loadParameters();
    cachePlayerTables();
    if (_playerClothesMap.rows().empty()) addNewPlayerClothes();
    const bool areServicesReady = createServices();
    if (!areServicesReady) return false;
    const bool isStored = transaction.commit() == 0;
    if (!isStored) return false;
    updatePlayerAtStart();
    _isInitialized = true;
    return true;
}

void GameManager::updatePlayerAtStart() {
    backFromTheBackground();  // what is due at each return to the app is also due at the start
    initPlayerVolume();
    getAdSvc()->setDiceCount(_commonParam->ad_interstitial_show_diceroll_count);  // the throws until the first ad
    const std::int64_t now = getNow();
    _playerEntity->last_launched_at = now;
    _playerEntity->last_master_loaded_at = now;  // the start screen has just looked for new master data
    getRoomSvc()->validateMakeOverItem();        // removes room items that the master data marks as invalid
    getRoomSvc()->recallMakeOverItem();          // removes room items that the operator takes back from this player
    getRoomSvc()->updateVisitPlan();
    getAlbumSvc()->deleteUnusedCaptureFile();
    restoreShareIncentive();  // gives a reward again that was lost when the game was killed
}

// The game's rules and texts, which come with the master data.
void GameManager::loadParameters() {
    auto read = []<class Row>(Row& row) { SqliteDAOTmpl<Row>::getInstance()->getEntityDataById(onlyRowId, row); };
    read(*_commonParam);
    read(*_wordParam);
    read(*_sugorokuParam);
    read(*_roomParam);
    read(*_dungeonParam);
}

// GAME_SERVICES lists all services, of which CommonService exists already.
bool GameManager::createServices() {
#define SERVICE(Class, getter)                                                                                         \
    if (!_##Class) _##Class = engine::make<Class>();                                                                   \
    if (!_##Class) return false;
    GAME_SERVICES(SERVICE)
#undef SERVICE
    return true;
}

void GameManager::fillNewPlayerTables() {
    if (PlayerDAO<PlayerCharaEntity>::getInstance()->countAlldata() == 0) addNewPlayerCharacters();
    if (PlayerDAO<PlayerAlbumCharaEntity>::getInstance()->countAlldata() == 0) addNewPlayerAlbumPages();
}

// A new player gets a party of six characters, each in their first clothes. All are stored at once: if the game were
// killed in between, fillNewPlayerTables() would not add the others.
void GameManager::addNewPlayerCharacters() {
    const std::vector<ClothesEntity>& clothes = allRows<ClothesEntity>();
    std::vector<PlayerCharaEntity> party;
    for (int id = 1; id <= mainCharacterCount; ++id) {
        const auto firstClothes = std::ranges::find(clothes, id, &ClothesEntity::chara_id);
        if (firstClothes == clothes.end()) {
            engine::logError("There are no clothes for character %d, who stays away from the party", id);
            continue;
        }
        PlayerCharaEntity& chara = party.emplace_back();
        chara.id = id;
        chara.state = true;  // the character travels in the party
        chara.pos = id - 1;  // the party walks in the order of the ids
        chara.clothes_id = firstClothes->id;
        chara.trip_level = 1;
    }
    PlayerDAO<PlayerCharaEntity>::getInstance()->insertMultipleRecords(party, /*isDeleteAll=*/false);
}

void GameManager::addNewPlayerAlbumPages() {
    std::vector<PlayerAlbumCharaEntity> pages;
    for (int id = 1; id <= storyCharacterCount; ++id) {
        PlayerAlbumCharaEntity& page = pages.emplace_back();
        page.id = id;
        page.clothes_id = 1;  // the first costume
    }
    PlayerDAO<PlayerAlbumCharaEntity>::getInstance()->insertMultipleRecords(pages, /*isDeleteAll=*/false);
}

void GameManager::cachePlayerTables() {
    _playerGiftBoxList = allRows<PlayerGiftBoxEntity>();
    PlayerDAO<PlayerDataMigrationEntity>::getInstance()->getEntityDataById(onlyRowId, *_playerDataMigrationEntity);
    cachePlayerCharaData();
    _playerRoomList.load();
    _playerClothesMap.load();
    _playerBgMap.load();
    _playerPosterMap.load();
    _playerAnnounceMap.load();
    _playerGachaHistoryMap.load();
}

void GameManager::addNewPlayerClothes() {
    std::set<int> defaultClothes;
    for (const CharaEntity& chara : allRows<CharaEntity>()) defaultClothes.insert(chara.default_clothes_id);
    addPlayerClothes(defaultClothes, /*isNew=*/false);
}

void GameManager::cachePlayerCharaData() {
    const std::vector<TripExpEntity>& levels = allRows<TripExpEntity>();
    const int maxLevel = levels.empty() ? 0 : levels.back().level;
    _playerCharaList.clear();
    for (const PlayerCharaEntity& row : allRows<PlayerCharaEntity>())
        _playerCharaList.push_back({row, getExpForNextLevel(row), maxLevel});
}

// A new player gets the default volumes. New master data can have lowered the highest ones that are allowed.
void GameManager::initPlayerVolume() {
    auto set = [](float& volume, float defaultVolume, float maxVolume) {
        const bool isUnset = volume < 0;
        volume = std::min(isUnset ? defaultVolume : volume, maxVolume);
    };
    set(_playerEntity->bgm_volume, _commonParam->default_bgm_volume, _commonParam->max_bgm_volume);
    set(_playerEntity->se_volume, _commonParam->default_se_volume, _commonParam->max_se_volume);
    set(_playerEntity->voice_volume, _commonParam->default_voice_volume, _commonParam->max_voice_volume);
}

void GameManager::backFromTheBackground() { getCommonSvc()->onStartPlaying(); }

// A row of the master data names either a folder with files, or one that has a folder for each layout or event. Returns
// all folders with files, relative to `downloads`.
static std::vector<std::string> expandSearchPath(const CommonSearchPathEntity& row, const std::string& downloads) {
    enum Type { SingleFolder = 2, Layouts = 3, Events = 4 };
    std::vector<std::string> subfolders;
    switch (row.type) {
    case SingleFolder: return {row.path};
    case Layouts: subfolders = {"/res", "/res/images"}; break;
    case Events:
        subfolders = {"/sprite_maptip_event/res",
                      "/charaselect_BG",
                      "/lucky",
                      "/item",
                      "/popup",
                      "/ticket",
                      "/topic_item",
                      "/tmx"};
        break;
    default: return {};
    }
    std::vector<std::string> paths;
    for (const std::string& folder : engine::foldersIn(downloads + row.path))
        for (const std::string& subfolder : subfolders) paths.push_back(row.path + "/" + folder + subfolder);
    return paths;
}

// Tells the engine in which folders to look for pictures and layouts. First come those that the master data names: in
// the app's own assets, and then in the downloads. After them come the usual folders, again first in the assets.
void GameManager::addSearchPath() {
    DEBUG_TRACE_LOG trace;
    const std::string downloads = ResourceDownloadService::getUnzippedStoragePath();
    std::vector<std::string> paths;
    // A row of the master data can stand for several folders, such as one for each event. expandSearchPath() finds them
    // in the downloads. It returns relative paths, as the same folders can be in the assets.
    for (const CommonSearchPathEntity& row : allRows<CommonSearchPathEntity>())
        for (const std::string& path : expandSearchPath(row, downloads)) paths.push_back(path);
    if (paths.empty()) return;

    std::vector<std::string> allPaths = paths;  // a relative path leads to the assets
    for (const std::string& path : paths) allPaths.push_back(downloads + path);
    engine::setSearchPaths(allPaths);  // forgets the usual folders, so they are added again
    ZutaUtils::Resource::addDefaultSearchPath("");
    ZutaUtils::Resource::addDefaultSearchPath(downloads);
}

// ---- Saving ----

void GameManager::storeTurn() {
    _isPreventingSave = false;
    savePlayerData();
}

// Saves the player's progress. A turn on the board is only saved as a whole: until storeTurn() calls this function at
// its end, nothing happens here, and a player whose game is killed can repeat the turn.
void GameManager::savePlayerData() {
    if (_isPreventingSave) return;  // the turn is not over yet
    Transaction transaction;
    PlayerDAO<PlayerEntity>::getInstance()->updateData(*_playerEntity);
    if (!_playerCharaList.empty())
        PlayerDAO<PlayerCharaEntity>::getInstance()->insertMultipleRecords(
            {_playerCharaList.begin(), _playerCharaList.end()}, /*isDeleteAll=*/true);
    // Before init(), there are no services yet.
    if (getEventSvc()) {
        getEventSvc()->savePlayerEventInfo();
        getEventSvc()->savePlayerEventCharaInfoList();
    }
    if (getCasinoSvc()) getCasinoSvc()->savePlayerCasinoData();
    transaction.commit();
    // The rooms and the gift box, for example, have their own functions for saving. What these have written during a
    // turn on the board, the database has held back until now, to store it together with the changes above.
    db::storeHeldWrites();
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
    const std::vector<TripExpEntity>& levels = allRows<TripExpEntity>();
    const auto next = std::ranges::find(levels, chara.trip_level + 1, &TripExpEntity::level);
    if (next != levels.end()) return next->exp;
    return levels.empty() ? 0 : levels.back().exp;  // at the highest level, the points for this one
}

void GameManager::increaseLoveRate(int charaId, int amount) {
    CharaDTO* chara = findPlayerChara(charaId);
    if (!chara) return;
    chara->addLove(amount, _roomParam->love_rate_max);
    savePlayerData();
}

// How a boss looks in a battle, for example while it attacks or is hit. Without a row for this, it looks as usual.
CommonRealCharaActionEntity GameManager::getRealCharaAction(int pattern, RealCharaActionType type) const {
    constexpr const char* names[] = {"DEFAULT", "CUTIN", "ATK", "DMG", "CRDMG", "MISS", "WIN", "LOSE"};
    const std::string name = names[static_cast<int>(type)];
    for (const RealCharaActionPatternEntity& row : allRows<RealCharaActionPatternEntity>())
        if (row.pattern_id == pattern && row.action == name) return {row.anim, row.pose, row.face};
    const bool hasFallback = type != RealCharaActionType::Default;
    return hasFallback ? getRealCharaAction(pattern, RealCharaActionType::Default) : CommonRealCharaActionEntity();
}

// ---- Possessions ----

void GameManager::addPlayerRoomInfoList(int roomId) {
    if (_playerRoomList.has(roomId)) return;
    PlayerRoomEntity room;
    room.id = roomId;
    room.bg_id = RoomService::defaultWallpaper;
    _playerRoomList.add(room);
}

void GameManager::addPlayerClothes(const std::set<int>& clothes, bool isNew) {
    bool hasAdded = false;
    for (int id : clothes) {
        if (_playerClothesMap.has(id)) continue;
        _playerClothesMap.add({id, isNew});
        hasAdded = true;
    }
    if (!hasAdded) return;
    _playerClothesMap.save();
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);
}

void GameManager::setPlayerClothesWatched(int clothesId) {
    PlayerClothesEntity* clothes = _playerClothesMap.find(clothesId);
    if (!clothes || !clothes->isNew) return;
    clothes->isNew = false;
    _playerClothesMap.save();
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);
}

// Gachas that allow one draw a day become available again.
void GameManager::clearDailyGachaFlgs() {
    constexpr std::int64_t dayLength = 24 * 3600;
    const std::int64_t endOfDay = common()->getTomorrowRecoverTime();
    const std::int64_t startOfDay = endOfDay - dayLength;
    _playerGachaHistoryMap.forEach([startOfDay, endOfDay](PlayerGachaHistoryEntity& row) {
        // May be called late in the day, when today's draw was made already.
        const bool isFromToday = row.daily_drawn_at >= startOfDay && row.daily_drawn_at < endOfDay;
        if (!isFromToday) row.has_purchased_daily_gacha = false;
    });
    _playerGachaHistoryMap.save();
}

bool GameManager::hasPlayerEventStory(int storyId, int eventId) const {
    const auto readStories = allRows<PlayerEventStoryEntity>();
    return std::ranges::any_of(readStories, [storyId, eventId](const PlayerEventStoryEntity& row) {
        return row.story_id == storyId && row.event_id == eventId;
    });
}

void GameManager::addPlayerEventStory(int storyId, int eventId) {
    if (!hasPlayerEventStory(storyId, eventId))
        PlayerDAO<PlayerEventStoryEntity>::getInstance()->addRecord({.story_id = storyId, .event_id = eventId});
}

void GameManager::increaseYen(std::int64_t amount, bool replanVisits) {
    changeBalance(_playerEntity->yen, amount);
    if (replanVisits && amount > 0) getRoomSvc()->updateVisitPlan();
}

bool GameManager::canShareIncentive() const { return _playerEntity->next_share_recover_at <= getNow(); }

static constexpr const char* unsavedShareKey = "sharedOnTheWay";

// For a reward during a turn on the board: if the game is killed before the turn is stored, restoreShareIncentive()
// gives it again. `nextShareAt`: when the player can get the next one.
static void noteUnsavedShare(std::int64_t nextShareAt) {
    engine::store::set(unsavedShareKey, static_cast<double>(nextShareAt));
}

// Called when the player posts a picture, and at the start of the game if the last reward was lost.
void GameManager::giveShareIncentive() {
    if (!canShareIncentive()) return;
    constexpr std::int64_t hour = 3600;
    _playerEntity->next_share_recover_at = getNow() + hour * _commonParam->share_incentive_interval;
    getSugorokuSvc()->increaseTicket(_commonParam->share_incentive_gift_count);
    // A turn on the board is only saved at its end. If the game is killed before, the tickets are lost, and this note
    // lets the next start replace them.
    if (_isPreventingSave)
        noteUnsavedShare(_playerEntity->next_share_recover_at);
    else
        savePlayerData();
}

void GameManager::restoreShareIncentive() {
    // The player's next_share_recover_at after the last unsaved reward; 0: there was none.
    const double unsavedShare = engine::store::getDouble(unsavedShareKey);
    const bool isLost = unsavedShare > static_cast<double>(_playerEntity->next_share_recover_at);
    if (isLost) giveShareIncentive();
    engine::store::remove(unsavedShareKey);
}

int GameManager::getFPS(bool isDiceRolling) const {
    constexpr int fullRate = 60, halfRate = 30;
    switch (_playerEntity->quality) {
    case Quality::High: return fullRate;
    case Quality::HighForDice: return isDiceRolling ? fullRate : halfRate;
    default: return halfRate;
    }
}

std::string GameManager::getSID() const {
    PlayerPurchaseEntity purchases;
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->getEntityDataById(onlyRowId, purchases);
    return purchases.sid;
}

void GameManager::setSugorokuParam(const SugorokuParamEntity& param) { *_sugorokuParam = param; }

// ---- Unlock conditions ----

bool GameManager::isInTerm(const CommonUnlockEntity& schedule, std::int64_t time) const {
    return PWUtils::MasterUtil::isUnlocked(time, _playerEntity->app_ver, schedule);
}

bool GameManager::isAppVersionAtLeast(const std::string& oldest) const {
    return PWUtils::MasterUtil::isUnlockTargetAppVer(oldest, _playerEntity->app_ver);
}

// Some goods and visitors only appear when all six main characters are far enough. `minimums`: a number for each of
// them, in their order, such as "1,1,5,1,1,1"; "": no condition.
bool GameManager::haveCharactersReached(const std::string& minimums, int PlayerCharaEntity::* progress) const {
    if (minimums.empty()) return true;
    const std::vector<int> minimumByChara = PWUtils::StringUtil::split_int(minimums, ",");
    const bool hasAllSix = minimumByChara.size() == mainCharacterCount && _playerCharaList.size() >= mainCharacterCount;
    if (!hasAllSix) return false;
    for (std::size_t i = 0; i < minimumByChara.size(); ++i)
        if (_playerCharaList[i].*progress < minimumByChara[i]) return false;
    return true;
}

bool GameManager::isUnlockedTripLevel(const std::string& levels) const {
    return haveCharactersReached(levels, &PlayerCharaEntity::trip_level);
}
bool GameManager::isUnlockedLoveRate(const std::string& rates) const {
    return haveCharactersReached(rates, &PlayerCharaEntity::love_rate);
}
