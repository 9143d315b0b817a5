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

struct ReelInfo {
    PicType picture = PicType::Triple6;  // on the pay line, which counts for the prize
    std::vector<PicType> sidePictures;   // above and below the pay line; none before the first game
    bool isRotating = false;
};

// Refused: the reel had stopped before. From GameOver on, no reel rotates.
enum class ReelStop { Refused, OthersRotating, GameOver, FeverBegan, FeverEnded };

// The casino. The player buys games at the slot machine with tickets, wins medals, and exchanges these for items.
// SlotLotteryService draws the results. A jackpot starts a fever: some games with better odds.
class CasinoService : public engine::Ref {
public:
    bool init() override;  // false when the player's casino data could not be read

    // Screens only read this, but may change the setting is_auto_stop_slot, which the next
    // GameManager::savePlayerData() stores.
    PlayerCasinoEntity playerCasino;
    void savePlayerCasinoData();
    const CasinoParamEntity& getCasinoParam() const { return _param; }

    // ---- Terms: the periods in which the casino is open ----
    std::vector<CasinoTermEntity> getCurrTermInfoList() const;
    bool isInCasinoTerm() const { return !getCurrTermInfoList().empty(); }
    bool isInExchangeTerm() const;     // the medal exchange may stay open longer than the casino
    void resetCasinoStatusIfNeeded();  // deletes the games and fevers of an earlier term, but no medals
    void resetLtvParamPerDay();        // for the analytics

    // ---- Medals, and the tickets for ultra fevers. `count` may be negative ----
    // Does not save. Returns by how much the number of medals has changed: it cannot fall below 0, or rise above the
    // highest possible number.
    std::int64_t earnMedal(std::int64_t count);
    void consumeMedal(std::int64_t price);  // also saves
    int getUltraFeverTicketCount() const { return playerCasino.ultra_fever_ticket; }
    void incUltraFeverTicketCount(int count);  // also saves
    bool decUltraFeverTicketCount();           // also saves; false: the player has none

    // ---- Games ----
    static constexpr int slotGame = 1;  // the slot machine's type in the master data
    std::vector<CasinoCostEntity> getCasinoGameList() const;
    std::optional<CasinoCostEntity> getSlotCostInfo() const;  // in tickets
    bool fillSlotCountByTicket();                             // false: too few tickets, or the casino is closed
    bool buyMoreSlotGames();  // call when no game is left; false: too few tickets, or the casino is closed
    bool isSlotHoldingOn() const { return playerCasino.slot_count_left > 0 || isAnyReelRotating(); }
    void setSlotPlayedFlag();   // call this when the slot machine opens
    bool countGameTowardsAd();  // call this after each game; true: show an ad now

    // ---- The slot machine. Its reels go on turning when the player leaves it ----
    const std::array<ReelInfo, 3>& getReelInfoList();
    bool isAnyReelRotating() const;
    bool startSlot();             // false: no game is left, or the reels are turning already
    ReelStop stopReel(int reel);  // the first stop draws the game's result, the last one ends the game
    void chooseReelPictures();
    PictureEntity getPictureInfo(PicType picture) const;  // also tells how many medals it wins
    // `prize`: in medals; negative for three skulls. Returns how many medals the player has really got or lost.
    std::int64_t payPrize(SlotLotteryService::Result result, std::int64_t prize);

    // ---- Fevers ----
    bool startUltraFever();  // spends a ticket; false: there is none, or the reels are turning
    // The caller has to save after this function, and after endFever().
    void beginOrRaiseFever(SlotLotteryService::FeverType type);
    void endFever();
    // Call this when the slot machine opens. If the app was closed between the draw of a result and the stop of the
    // last reel, this ends the game: a fever may still have to begin or end.
    void endInterruptedGame();

    // ---- The video that earns tickets ----
    int getTimeLeftToShowVideo() const;  // in minutes; 0 or less: now
    bool canShowVideoInCasino() const { return getTimeLeftToShowVideo() <= 0; }
    void grantTicketsForVideo();  // also starts the wait for the next video

    // ---- The host: a character that welcomes the player, and comments on the games ----
    void setCasinoChara();  // draws a new host at random, but keeps the present one while games are left to play
    CasinoCharaEntity getCasinoCharaInfo() const;
    // Replaces {cost} by the price, and {fill} by the number of games for it.
    std::string fillInSlotOffer(const std::string& text) const;
    std::optional<SlotCharaEntity> getHostReaction(SlotLotteryService::Result result) const;

    // ---- Stories ----
    bool hasPlayedCasino() const { return playerCasino.has_played_casino; }
    // Call this once the rules are shown: on the first visit, it unlocks the introduction story.
    void setCasinoPlayedFlagIfNeeded();
    void earnCasinoStory(int storyId);

    // ---- The medal exchange ----
    std::vector<CasinoExchangeItemDTO> getExchangeItemList();
    bool isOwned(const CasinoExchangeItemDTO& offer) const;      // whether the player has these clothes or this story
    bool canExchange(const CasinoExchangeItemDTO& offer) const;  // false: sold out, owned, locked, or too dear
    // False: the player cannot buy it. Updates in `offer` how many more the player can buy.
    bool exchangeItem(CasinoExchangeItemDTO& offer);

private:
    // Call this when the player gets games or a fever: otherwise, resetCasinoStatusIfNeeded() may delete them as left
    // over from an earlier term.
    void assignGamesToCurrentTerm();
    ReelStop endSlotGame();
    void showJackpotPictures();

    CasinoParamEntity _param;
    std::array<ReelInfo, 3> _reels;
};
