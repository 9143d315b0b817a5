#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/PlayerTableCache.h"
#include "engine/base/Ref.h"
#include "engine/io/Files.h"
#include <memory>
#include <set>

// The services, one for each domain, in the order in which they are created: each may use those before it.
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

// Rows are only named here, so that a new column compiles just what uses its table.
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

// How a full-length ("real") character stands. Win and Lose are the player's: a boss who takes the pose Win is beaten.
struct CommonRealCharaActionEntity {
    int anim = 1, pose = 1, face = 1;
};
enum class RealCharaActionType { Default = 0, CutIn, Attack, Damage, CriticalDamage, Miss, Win, Lose };

// Owns the game's state: the player's record and possessions, the parameters from the master data, and one service for
// each domain. It is created on first use, filled by init() once the master data is there, and created again when the
// game starts over.
class GameManager {
public:
    static GameManager* getInstance();
    static void destroy();
    static inline bool _isInitialized = false;
    // True once a request for the server's time has returned: from then on getInstance() may be called.
    static inline bool canCallGMI = false;

    ~GameManager();
    // Returns false when a table could not be read.
    bool init();
    void backFromTheBackground();
    void addSearchPath();  // adds the resource folders that the master data names

    // ---- The player: changed in place, then saved ----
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
    void savePlayerGiftBoxData();
    void savePlayerDataMigrationData();
    // True from a throw until its turn is decided. Meanwhile savePlayerData() does nothing, and what others write
    // waits, too: storeTurn() stores it all together, and a game that is killed before has the die back.
    void setIsPreventingSave(bool preventing) { _isPreventingSave = preventing; }
    void storeTurn();
    bool getIsPreventingSave() const { return _isPreventingSave; }

    // One of the six characters, to be changed; null when the master data has no clothes for it.
    CharaDTO* findPlayerChara(int id);
    CharaDTO* findPlayerChara(CharaType chara) { return findPlayerChara(idOf(chara)); }
    // The same for whoever only reads: a blank record for one who is not there.
    const CharaDTO& getPlayerCharaInfo(int id);
    const CharaDTO& getPlayerCharaInfo(CharaType chara) { return getPlayerCharaInfo(idOf(chara)); }
    int getExpForNextLevel(const PlayerCharaEntity& chara) const;
    void addPlayerRoomInfoList(int roomId);
    void addPlayerClothes(const std::set<int>& clothes, bool isNew);
    void setPlayerClothesWatched(int clothes);
    void clearDailyGachaFlgs();
    bool hasPlayerEventStory(int story, int event) const;
    void addPlayerEventStory(int story, int event);

    void increaseYen(std::int64_t amount, bool replanVisits);
    void increaseLoveRate(int charaId, int amount);
    bool canShareIncentive() const;
    void giveShareIncentive();
    int getFPS(bool isDiceRolling) const;
    std::string getSID() const;  // the player's id on the server; "" before there is one

    // ---- Whether a row of the master data is unlocked for this player ----
    // A row may need a file() that only a newer app has. isUnlockedCommon() and isUnlockedAppVer() check that.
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
    bool isUnlockedTripLevel(const std::string& levels) const;  // six minimum levels, comma-separated
    bool isUnlockedLoveRate(const std::string& rates) const;
    template <class Row> bool isUnlockedZutaCommon(const Row& row, std::int64_t time) const {
        return isUnlockedTripLevel(row.unlock_trip_level) && isUnlockedLoveRate(row.unlock_love_rate) &&
               isUnlockedCommon(row, time);
    }

    // ---- Master data ----
    const CommonParamEntity& getCommonParam() const { return *_commonParam; }
    const WordParamEntity& getWordParam() const { return *_wordParam; }
    const SugorokuParamEntity& getSugorokuParam() const { return *_sugorokuParam; }
    void setSugorokuParam(const SugorokuParamEntity& param);  // not stored
    const RoomParamEntity& getRoomParam() const { return *_roomParam; }
    const DungeonParamEntity& getDungeonParam() const { return *_dungeonParam; }
    CommonRealCharaActionEntity getRealCharaAction(int pattern, RealCharaActionType type) const;

    // ---- Services: null before init(), except CommonService ----
#define SERVICE(Class, getter)                                                                                         \
    Class* getter() const { return _##Class.get(); }
    GAME_SERVICES(SERVICE)
#undef SERVICE

private:
    GameManager();
    bool isInTerm(const CommonUnlockEntity& schedule, std::int64_t time) const;
    bool isForThisVersion(const std::string& oldest) const;
    void loadPlayer();
    void fillNewPlayerTables();
    void cachePlayerTables();
    void cachePlayerCharaData();
    void initPlayerVolume();
    void restoreShareIncentive();
    bool isReached(const std::string& wanted, int PlayerCharaEntity::* progress) const;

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

// Shorthands for the objects that nearly every file needs. Each name means the same everywhere.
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
