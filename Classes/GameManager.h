#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/PlayerTableCache.h"
#include "engine/base/Ref.h"
#include "engine/io/Files.h"
#include <memory>
#include <set>

// The services, each with its getter, in the order in which they are created. While it is created, a service may use
// only those above it.
#define GAME_SERVICES(SERVICE)                                                                                         \
    SERVICE(CommonService, getCommonSvc)                                                                               \
    SERVICE(CoinService, getCoinSvc)                                                                                   \
    SERVICE(ServerService, getServerSvc)                                                                               \
    SERVICE(ItemService, getItemSvc)                                                                                   \
    SERVICE(SugorokuService, getSugorokuSvc)                                                                           \
    SERVICE(SugorokuMapService, getSugorokuMapSvc)                                                                     \
    SERVICE(StoryListService, getStoryListSvc)                                                                         \
    SERVICE(StoryInvokeService, getStoryInvokeSvc)                                                                     \
    SERVICE(FurnitureService, getFurnitureService)                                                                     \
    SERVICE(ShopService, getShopSvc)                                                                                   \
    SERVICE(RoomService, getRoomSvc)                                                                                   \
    SERVICE(AlbumService, getAlbumSvc)                                                                                 \
    SERVICE(AnnounceService, getAnnounceSvc)                                                                           \
    SERVICE(ARService, getARSvc)                                                                                       \
    SERVICE(ResourceDownloadService, getResourceDownloadSvc)                                                           \
    SERVICE(LoginBonusService, getLoginBonusSvc)                                                                       \
    SERVICE(GachaService, getGachaSvc)                                                                                 \
    SERVICE(EventService, getEventSvc)                                                                                 \
    SERVICE(SlotLotteryService, getSlotLotterySvc)                                                                     \
    SERVICE(CasinoService, getCasinoSvc)                                                                               \
    SERVICE(GiftBoxService, getGiftBoxSvc)                                                                             \
    SERVICE(CompensationService, getCompensationSvc)                                                                   \
    SERVICE(NotiService, getNotiSvc)                                                                                   \
    SERVICE(AdService, getAdSvc)                                                                                       \
    SERVICE(SettingService, getSettingSvc)                                                                             \
    SERVICE(RankAPIService, getRankAPISvc)                                                                             \
    SERVICE(CollaborationService, getCollaborationSvc)                                                                 \
    SERVICE(DiceBattleService, getDiceBattleSvc)                                                                       \
    SERVICE(DungeonService, getDungeonSvc)                                                                             \
    SERVICE(DebugService, getDebugSvc)

#define SERVICE(Class, getter) class Class;
GAME_SERVICES(SERVICE)
#undef SERVICE

// Only declared here, so that a new column recompiles only the files that use its table.
struct CharaDTO;
struct CommonParamEntity;
struct CommonUnlockEntity;
struct DungeonParamEntity;
struct PlayerAnnounceEntity;
struct PlayerBgEntity;
struct PlayerCharaEntity;
struct PlayerClothesEntity;
struct PlayerDataMigrationEntity;
struct PlayerEntity;
struct PlayerGachaHistoryEntity;
struct PlayerGiftBoxEntity;
struct PlayerPosterEntity;
struct PlayerRoomEntity;
struct RoomParamEntity;
struct SugorokuParamEntity;
struct WordParamEntity;

// What a full-length ("real") character does.
struct CommonRealCharaActionEntity {
    int anim = 1, pose = 1, face = 1;
};
// In a battle. Win and Lose mean the player's: a boss does Win when the player has won.
enum class RealCharaActionType { Default = 0, CutIn, Attack, Damage, CriticalDamage, Miss, Win, Lose };

// Owns the game's state: the player's data, the parameters from the master data, and the services. The first
// getInstance() creates it and loads the player's record. init() loads the rest, once the master data has been
// downloaded. When the game restarts, it is destroyed and created again.
class GameManager {
public:
    static GameManager* getInstance();  // the first call loads the player's record
    static void destroy();              // called when the game restarts
    static inline bool _isInitialized = false;
    // getInstance() may be called only when this is true, that is, when a request for the server's time has ended.
    static inline bool canCallGMI = false;

    ~GameManager();
    // Call this when the master data was downloaded. Returns false when a table could not be read.
    bool init();                   // loads all other data, and creates the services
    void backFromTheBackground();  // called at the start, and after each return to the app
    void addSearchPath();          // adds the resource folders that the master data names

    // ---- The player's data. Change it here, then save it ----
    const std::unique_ptr<PlayerEntity> _playerEntity;
    const std::unique_ptr<PlayerDataMigrationEntity> _playerDataMigrationEntity;
    std::vector<CharaDTO> _playerCharaList;
    std::vector<PlayerGiftBoxEntity> _playerGiftBoxList;
    PlayerTableCache<PlayerRoomEntity> _playerRoomList;
    PlayerTableCache<PlayerClothesEntity> _playerClothesMap;
    PlayerTableCache<PlayerBgEntity> _playerBgMap;
    PlayerTableCache<PlayerPosterEntity> _playerPosterMap;
    PlayerTableCache<PlayerAnnounceEntity> _playerAnnounceMap;
    PlayerTableCache<PlayerGachaHistoryEntity> _playerGachaHistoryMap;

    void savePlayerData();  // saves the record, the characters, the event and the casino
    void savePlayerRoomData();
    void savePlayerGiftBoxData();        // the gifts in the gift box
    void savePlayerDataMigrationData();  // the id for a move to another device
    // True from a throw of the die until the turn is decided. Meanwhile savePlayerData() does nothing, and changes of
    // other tables are not stored yet. storeTurn() stores everything together. If the game is killed before, the player
    // has the die back.
    void setIsPreventingSave(bool preventing) { _isPreventingSave = preventing; }
    void storeTurn();  // saves again, at the end of a turn on the board
    bool getIsPreventingSave() const { return _isPreventingSave; }

    // Returns null, too, when the master data has no clothes for the character.
    CharaDTO* findPlayerChara(int id);  // one of the six characters; null for any other id
    CharaDTO* findPlayerChara(CharaType chara) { return findPlayerChara(idOf(chara)); }
    const CharaDTO& getPlayerCharaInfo(int id);  // the same for reading only; a blank record instead of null
    const CharaDTO& getPlayerCharaInfo(CharaType chara) { return getPlayerCharaInfo(idOf(chara)); }
    int getExpForNextLevel(const PlayerCharaEntity& chara) const;     // for the whole level
    void addPlayerRoomInfoList(int roomId);                           // gives the player a new room
    void addPlayerClothes(const std::set<int>& clothes, bool isNew);  // isNew: they get the "new" badge
    void setPlayerClothesWatched(int clothesId);                      // removes their "new" mark
    void clearDailyGachaFlgs();  // makes daily gachas available again that were drawn before today
    bool hasPlayerEventStory(int storyId, int eventId) const;  // whether the player has read the story in this event
    void addPlayerEventStory(int storyId, int eventId);        // notes that the player has read it

    void increaseYen(std::int64_t amount, bool replanVisits);  // with more money, more visitors can come
    void increaseLoveRate(int charaId, int amount);            // a character's love for the player
    bool canShareIncentive() const;                            // whether sharing a picture brings a reward now
    void giveShareIncentive();                                 // the reward for sharing a picture
    int getFPS(bool isDiceRolling) const;                      // frames a second
    std::string getSID() const;                                // the player's id on the server; "" before there is one

    // ---- Whether a row of the master data is unlocked for this player ----
    // Whether the game has the file that a row needs. Otherwise, the row is for a newer version of the app.
    // isUnlockedCommon() and isUnlockedAppVer() include this check.
    template <class Row> static bool hasFileOf(const Row& row) {
        if constexpr (requires { row.file(); }) return row.file().empty() || engine::fileExists(row.file());
        return true;
    }
    template <class Row> bool isUnlockedCommon(const Row& row, std::int64_t time) const {
        return isInTerm(row, time) && hasFileOf(row);
    }
    template <class Row> bool isUnlockedAppVer(const Row& row) const {
        return isForThisVersion(row.android_ver) && hasFileOf(row);
    }
    bool isUnlockedTripLevel(const std::string& levels) const;  // "1,1,5,1,1,1": the minimum for each character
    bool isUnlockedLoveRate(const std::string& rates) const;    // the same for their love
    template <class Row> bool isUnlockedZutaCommon(const Row& row, std::int64_t time) const {
        return isUnlockedTripLevel(row.unlock_trip_level) && isUnlockedLoveRate(row.unlock_love_rate) &&
               isUnlockedCommon(row, time);
    }

    // ---- Master data ----
    const CommonParamEntity& getCommonParam() const { return *_commonParam; }
    const WordParamEntity& getWordParam() const { return *_wordParam; }
    const SugorokuParamEntity& getSugorokuParam() const { return *_sugorokuParam; }
    void setSugorokuParam(const SugorokuParamEntity& param);  // only until the game restarts
    const RoomParamEntity& getRoomParam() const { return *_roomParam; }
    const DungeonParamEntity& getDungeonParam() const { return *_dungeonParam; }
    CommonRealCharaActionEntity getRealCharaAction(int pattern, RealCharaActionType type) const;  // in a battle

    // ---- The services. Before init(), all but CommonService are null ----
#define SERVICE(Class, getter)                                                                                         \
    Class* getter() const { return _##Class.get(); }
    GAME_SERVICES(SERVICE)
#undef SERVICE

private:
    GameManager();
    bool isInTerm(const CommonUnlockEntity& schedule, std::int64_t time) const;  // whether it is open at this time
    bool isForThisVersion(const std::string& oldest) const;  // oldest: the first version that can use it
    void loadPlayer();                                       // the player's record
    void loadParameters();                                   // from the master data
    bool createServices();
    void updatePlayerAtStart();
    void fillNewPlayerTables();     // if they are empty
    void addNewPlayerCharacters();  // the party
    void addNewPlayerAlbum();       // a page for each character
    void cachePlayerTables();       // reads them into memory
    void cachePlayerCharaData();    // reads the characters into memory
    void initPlayerVolume();        // sets the volumes of a new player, and limits all others
    void restoreShareIncentive();   // if the game was killed before the reward was saved
    bool isReached(const std::string& minimums, int PlayerCharaEntity::* progress) const;

    bool _isPreventingSave = false;
    const std::unique_ptr<CommonParamEntity> _commonParam;
    const std::unique_ptr<WordParamEntity> _wordParam;
    const std::unique_ptr<SugorokuParamEntity> _sugorokuParam;
    const std::unique_ptr<RoomParamEntity> _roomParam;
    const std::unique_ptr<DungeonParamEntity> _dungeonParam;
#define SERVICE(Class, getter) engine::RefPtr<Class> _##Class;
    GAME_SERVICES(SERVICE)
#undef SERVICE
};

// Shorthands for what most files need. No other function or variable may have these names.
inline GameManager* game() { return GameManager::getInstance(); }
inline PlayerEntity& player() { return *game()->_playerEntity; }
inline ServerService* api() { return game()->getServerSvc(); }
inline CasinoService* casino() { return game()->getCasinoSvc(); }
inline CoinService* coins() { return game()->getCoinSvc(); }
inline CollaborationService* collaboration() { return game()->getCollaborationSvc(); }
inline CommonService* common() { return game()->getCommonSvc(); }
inline DebugService& debug() { return *game()->getDebugSvc(); }
inline DungeonService* dungeon() { return game()->getDungeonSvc(); }
inline EventService* events() { return game()->getEventSvc(); }
inline FurnitureService* furnishings() { return game()->getFurnitureService(); }
inline GachaService* gachas() { return game()->getGachaSvc(); }
inline SlotLotteryService* lottery() { return game()->getSlotLotterySvc(); }
inline RoomService* rooms() { return game()->getRoomSvc(); }
inline ShopService* shop() { return game()->getShopSvc(); }
inline StoryInvokeService* stories() { return game()->getStoryInvokeSvc(); }
inline SugorokuService* sugoroku() { return game()->getSugorokuSvc(); }
