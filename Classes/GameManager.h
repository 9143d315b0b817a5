#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/PlayerTableCache.h"
#include "engine/base/Ref.h"
#include "engine/io/Files.h"
#include <memory>
#include <set>

// The services and their getters, in the order of their creation: a constructor can only use those above its own.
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

// Only declared, so that a new column does not recompile nearly all files.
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

// How to draw a "RealChara", a character who is shown in full length, as in the stories.
struct CommonRealCharaActionEntity {
    int anim = 1, pose = 1, face = 1;
};
// What a boss does in a battle. Win and Lose are the player's result: a beaten boss shows Win.
enum class RealCharaActionType { Default = 0, CutIn, Attack, Damage, CriticalDamage, Miss, Win, Lose };

// Owns the game's state: the player's data, the parameters from the master data, and the services. The first
// getInstance() loads the player's record; init() loads the rest, once the master data has been downloaded. When the
// game restarts, the manager is destroyed and created again.
class GameManager {
public:
    static GameManager* getInstance();
    static void destroy();  // called when the game restarts
    static inline bool _isInitialized = false;
    // False until the first request for the server's time has ended. Before that, nobody may call getInstance().
    static inline bool canCallGMI = false;

    ~GameManager();
    bool init();                   // false if a table cannot be read or written
    void backFromTheBackground();  // does what is due at the game's start, and at each return to the app
    void addSearchPath();

    // ---- The player's data. After a change, call the function that saves it ----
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

    void savePlayerData();      // also the characters, and the progress in events and the casino
    void savePlayerRoomData();  // without the furniture
    void savePlayerGiftBoxData();
    void savePlayerDataMigrationData();
    // True from a throw of the die to the end of the turn: nothing is stored meanwhile, so that a player whose game is
    // killed has the die back.
    void setIsPreventingSave(bool preventing) { _isPreventingSave = preventing; }
    void storeTurn();  // stores all changes since the throw, at once
    bool getIsPreventingSave() const { return _isPreventingSave; }

    // One of the six main characters; null for an unknown id, or if the master data has no clothes for the character.
    CharaDTO* findPlayerChara(int id);
    CharaDTO* findPlayerChara(CharaType chara) { return findPlayerChara(idOf(chara)); }
    const CharaDTO& getPlayerCharaInfo(int id);  // blank instead of null
    const CharaDTO& getPlayerCharaInfo(CharaType chara) { return getPlayerCharaInfo(idOf(chara)); }
    int getExpForNextLevel(const PlayerCharaEntity& chara) const;  // counted from the start of the present level
    void addPlayerRoomInfoList(int roomId);
    void addPlayerClothes(const std::set<int>& clothes, bool isNew);  // `isNew`: with the badge "new"
    void setPlayerClothesWatched(int clothesId);                      // removes the badge
    void clearDailyGachaFlgs();                                       // forgets the draws of earlier days
    bool hasPlayerEventStory(int storyId, int eventId) const;         // whether the player has read the story
    void addPlayerEventStory(int storyId, int eventId);

    // `replanVisits`: plans the visits to the rooms again, as the player may now afford more.
    void increaseYen(std::int64_t amount, bool replanVisits);
    void increaseLoveRate(int charaId, int amount);
    // The reward for sharing a picture.
    bool canShareIncentive() const;
    void giveShareIncentive();
    int getFPS(bool isDiceRolling) const;  // rolling dice can raise it
    std::string getSID() const;            // the player's id for the support team; "" before there is one

    // ---- Whether a row of the master data is unlocked for this player ----
    // A row whose file is missing is for a newer version of the app. The functions below include this check.
    template <class Row> static bool hasFileOf(const Row& row) {
        if constexpr (requires { row.file(); }) return row.file().empty() || engine::fileExists(row.file());
        return true;
    }
    template <class Row> bool isUnlockedCommon(const Row& row, std::int64_t time) const {
        return isInTerm(row, time) && hasFileOf(row);
    }
    template <class Row> bool isUnlockedAppVer(const Row& row) const {
        return isAppVersionAtLeast(row.android_ver) && hasFileOf(row);
    }
    // `levels` and `rates` have a minimum for each character, such as "1,1,5,1,1,1".
    bool isUnlockedTripLevel(const std::string& levels) const;
    bool isUnlockedLoveRate(const std::string& rates) const;
    template <class Row> bool isUnlockedZutaCommon(const Row& row, std::int64_t time) const {
        return isUnlockedTripLevel(row.unlock_trip_level) && isUnlockedLoveRate(row.unlock_love_rate) &&
               isUnlockedCommon(row, time);
    }

    // ---- Master data ----
    const CommonParamEntity& getCommonParam() const { return *_commonParam; }
    const WordParamEntity& getWordParam() const { return *_wordParam; }
    const SugorokuParamEntity& getSugorokuParam() const { return *_sugorokuParam; }
    void setSugorokuParam(const SugorokuParamEntity& param);  // until the game restarts
    const RoomParamEntity& getRoomParam() const { return *_roomParam; }
    const DungeonParamEntity& getDungeonParam() const { return *_dungeonParam; }
    // `pattern`: in the master data, the id of a set of poses and faces, one for each action.
    CommonRealCharaActionEntity getRealCharaAction(int pattern, RealCharaActionType type) const;

    // ---- The services. Before init(), all but CommonService are null ----
#define SERVICE(Class, getter)                                                                                         \
    Class* getter() const { return _##Class.get(); }
    GAME_SERVICES(SERVICE)
#undef SERVICE

private:
    GameManager();
    static void start();
    bool isInTerm(const CommonUnlockEntity& schedule, std::int64_t time) const;
    bool isAppVersionAtLeast(const std::string& oldest) const;
    void loadPlayer();
    void loadParameters();
    bool createServices();
    void updatePlayerAtStart();
    void fillNewPlayerTables();
    void addNewPlayerCharacters();
    void addNewPlayerAlbumPages();
    void cachePlayerTables();
    void addNewPlayerClothes();
    void cachePlayerCharaData();
    void initPlayerVolume();
    void restoreShareIncentive();
    // `progress`: the trip level or the love rate.
    bool haveCharactersReached(const std::string& minimums, int PlayerCharaEntity::* progress) const;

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
