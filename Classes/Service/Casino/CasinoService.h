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

// What stopping a reel has led to. The last reel ends the game, and may begin or end a fever.
enum class ReelStop { Refused, OthersRotating, GameOver, FeverBegan, FeverEnded };

// The casino. The player buys games at the slot machine with tickets, wins medals, and exchanges these for items.
// SlotLotteryService draws the results. A jackpot starts a fever: some games with better odds.
class CasinoService : public engine::Ref {
public:
    bool init() override;  // false when the player's casino data could not be read

    // To be changed by this service alone, except for is_auto_stop_slot, which is a setting. Methods that cost or pay
    // something save at once. Other changes are stored by the next GameManager::savePlayerData().
    PlayerCasinoEntity playerCasino;
    void savePlayerCasinoData();
    const CasinoParamEntity& getCasinoParam() const { return _param; }

    // ---- Terms: the periods in which the casino is open ----
    std::vector<CasinoTermEntity> getCurrTermInfoList() const;
    bool isInCasinoTerm() const { return !getCurrTermInfoList().empty(); }
    bool isInExchangeTerm() const;
    void resetCasinoStatusIfNeeded();  // games and fevers end with their term; medals stay
    void resetLtvParamPerDay();        // clears what the analytics count by the day

    // ---- Medals, and the tickets for ultra fevers ----
    // Adds medals, or takes some when `count` is negative. Returns the actual change. The caller has to save.
    std::int64_t earnMedal(std::int64_t count);
    void consumeMedal(std::int64_t price);  // pays the price, and saves
    int getUltraFeverTicketCount() const { return playerCasino.ultra_fever_ticket; }
    void incUltraFeverTicketCount(int count);  // and saves
    bool decUltraFeverTicketCount();           // false: there is none

    // ---- Games ----
    static constexpr int slotGame = 1;  // the slot machine's type in the master data
    std::vector<CasinoCostEntity> getCasinoGameList() const;
    std::optional<CasinoCostEntity> getSlotCostInfo() const;
    bool fillSlotCountByTicket();    // false: too few tickets, or the casino has closed
    bool extendSlotCountByTicket();  // the same, for games that are bought at the slot machine itself
    // Whether there are games left to play, or one is being played.
    bool isSlotHoldingOn() const { return playerCasino.slot_count_left > 0 || isRotatingSlot(); }
    void setSlotPlayedFlag();   // reports the day's first visit to analytics
    bool countGameTowardsAd();  // true when an ad is due

    // ---- The slot machine. Its reels go on turning when the player leaves it ----
    const std::array<ReelInfo, 3>& getReelInfoList();
    bool isRotatingSlot() const;
    bool startSlot();             // uses up one game and one turn of a fever; false when none is left
    ReelStop stopReel(int reel);  // the first reel draws the game's result, the last one ends the game and saves
    void chooseReelPictures();    // new pictures, with the last result on the pay line
    PictureEntity getPictureInfo(PicType picture) const;
    // Called by SlotLotteryService for each result that it draws. Returns the change of the player's medals.
    std::int64_t applyResult(SlotLotteryService::Result result, std::int64_t prize);

    // ---- Fevers ----
    bool startUltraFever();  // spends a ticket; false without one, or during a game
    // Starts a fever, raises the current one by a stage, or ends it (None). The caller has to save.
    void setFever(SlotLotteryService::FeverType type);
    // Call when the machine's screen opens. If the app was closed while the last reels were turning, their game has its
    // result, but may still have to begin or end a fever.
    void finishInterruptedGame();

    // ---- The video that earns tickets ----
    int getTimeLeftToShowVideo() const;  // minutes; 0 or less: now
    bool canShowVideoInCasino() const { return getTimeLeftToShowVideo() <= 0; }
    void earnVideoTickets();  // also starts the wait for the next video

    // ---- The host ----
    void setCasinoChara();  // draws a new host, unless games are left
    CasinoCharaEntity getCasinoCharaInfo() const;
    std::string fillInSlotPrice(const std::string& text) const;  // replaces {cost} and {fill} in what a host says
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
    // Stores that the player's games belong to the current term. Else resetCasinoStatusIfNeeded() would delete them.
    void storeCurrentTerm();
    ReelStop endGame();

    CasinoParamEntity _param;
    std::array<ReelInfo, 3> _reels;
};
