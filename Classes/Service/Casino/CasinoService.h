#pragma once
#include "DataModel/Casino/CasinoCharaEntity.h"
#include "DataModel/Casino/CasinoCostEntity.h"
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "DataModel/Casino/CasinoParamEntity.h"
#include "DataModel/Casino/CasinoTermEntity.h"
#include "DataModel/Casino/PictureEntity.h"
#include "DataModel/Casino/PlayerCasinoEntity.h"
#include "DataModel/Casino/SlotCharaEntity.h"
#include "Service/Casino/SlotLotteryService.h"
#include "engine/base/Ref.h"
#include <array>
#include <optional>
#include <vector>

// What a reel of the slot machine shows.
struct ReelInfo {
    PicType picture = PicType::Triple6;  // on the pay line
    std::vector<PicType> sidePictures;   // below and above it; none before the first game
    bool isRotating = false;
};

// What a tap on a turning reel did. The last reel ends the game, and a jackpot's fever begins with it.
enum class ReelStop { Refused, OthersRotating, GameOver, FeverBegan, FeverEnded };

// The casino: its terms, its hosts, the games that tickets buy, and the medals that the slot machine pays and the
// exchange takes. SlotLotteryService decides what the reels show.
class CasinoService : public engine::Ref {
public:
    bool init() override;  // false when the player's casino data could not be read

    // Only this service changes it, except for the player's setting in it. What costs or pays something is stored at
    // once; the rest comes with the player's record, at the next GameManager::savePlayerData().
    PlayerCasinoEntity playerCasino;
    void savePlayerCasinoData();
    const CasinoParamEntity& getCasinoParam() const { return _param; }

    // ---- Terms: times in which the casino is open ----
    std::vector<CasinoTermEntity> getCurrTermInfoList() const;
    bool isInCasinoTerm() const { return !getCurrTermInfoList().empty(); }
    bool isInExchangeTerm() const;
    void resetCasinoStatusIfNeeded();  // games and fevers end with their term; medals stay
    void resetLtvParamPerDay();

    // ---- Medals, and the tickets for ultra fevers ----
    // Negative when skulls take some. Returns the actual change. The caller has to save.
    std::int64_t earnMedal(std::int64_t count);
    void consumeMedal(std::int64_t price);  // and saves
    int getUltraFeverTicketCount() const { return playerCasino.ultra_fever_ticket; }
    void incUltraFeverTicketCount(int count);  // and saves
    bool decUltraFeverTicketCount();           // false: there is none

    // ---- Games ----
    static constexpr int slotGame = 1;  // the slot machine's type in the master data
    std::vector<CasinoCostEntity> getCasinoGameList() const;
    std::optional<CasinoCostEntity> getSlotCostInfo() const;
    bool fillSlotCountByTicket();    // false: too few tickets, or the casino has closed
    bool extendSlotCountByTicket();  // the same, bought at the machine when the games have run out
    bool isSlotHoldingOn() const { return playerCasino.slot_count_left > 0 || isRotatingSlot(); }
    void setSlotPlayedFlag();   // reports the day's first visit to analytics
    bool countGameTowardsAd();  // true when an ad is due

    // ---- The slot machine: its reels keep turning between two visits ----
    const std::array<ReelInfo, 3>& getReelInfoList();
    bool isRotatingSlot() const;
    bool startSlot();             // uses up one game and one turn of a fever; false when none is left
    ReelStop stopReel(int reel);  // the first draws the result, the last begins or ends a fever and saves
    void chooseReelPictures();    // chooses new pictures, with the lottery's result on the pay line
    PictureEntity getPictureInfo(PicType picture) const;
    // Called by the lottery for each result that it draws. Returns the medals that it has brought, or taken.
    std::int64_t applyResult(SlotLotteryService::Result result, std::int64_t prize);

    // ---- Fevers ----
    bool startUltraFever();  // spends a ticket; false without one, or during a game
    // Starts a fever, raises the current one by a stage, or ends it (None). The caller has to save.
    void setFever(SlotLotteryService::FeverType type);
    void finishInterruptedGame();  // begins or ends the fever of a game whose reels were turning when the app ended

    // ---- The video that earns tickets ----
    int getTimeLeftToShowVideo() const;  // minutes; 0 or less: now
    bool canShowVideoInCasino() const { return getTimeLeftToShowVideo() <= 0; }
    void earnVideoTickets();  // also starts the wait for the next video

    // ---- The host ----
    void setCasinoChara();  // draws a new host, unless games are left
    CasinoCharaEntity getCasinoCharaInfo() const;
    std::string fillInSlotPrice(const std::string& text) const;  // fills {cost} and {fill} into a host's line
    std::optional<SlotCharaEntity> getSlotCharaAnim(SlotLotteryService::Result result) const;  // the host's reaction

    // ---- Stories ----
    bool hasPlayedCasino() const { return playerCasino.has_played_casino; }
    void setCasinoPlayedFlagIfNeeded();
    void earnCasinoStory(int storyId);

    // ---- The medal exchange ----
    std::vector<CasinoExchangeItemDTO> getExchangeItemList();
    bool isOwned(const CasinoExchangeItemDTO& offer) const;  // clothes and stories, which nobody needs twice
    bool canExchange(const CasinoExchangeItemDTO& offer) const;
    // Puts the item in the gift box; a story is unlocked at once. Returns false when it cannot be exchanged.
    bool exchangeItem(CasinoExchangeItemDTO& offer);

private:
    void joinTerm();  // so that resetCasinoStatusIfNeeded() keeps the games just paid for
    ReelStop endGame();

    CasinoParamEntity _param;
    std::array<ReelInfo, 3> _reels;
};
