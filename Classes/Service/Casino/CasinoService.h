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
    PicType picture = PicType::Triple6;  // the picture on the pay line, which counts for the prize
    std::vector<PicType> sidePictures;   // the pictures above and below the pay line; none before the first game
    bool isRotating = false;
};

// What stopping a reel has led to. The last reel ends the game, and may begin or end a fever. Refused: the reel had
// stopped before.
enum class ReelStop { Refused, OthersRotating, GameOver, FeverBegan, FeverEnded };

// The casino. The player buys games at the slot machine with tickets, wins medals, and exchanges these for items.
// SlotLotteryService draws the results. A jackpot starts a fever: some games with better odds.
class CasinoService : public engine::Ref {
public:
    bool init() override;  // false when the player's casino data could not be read

    // The player's medals, games and fever. Screens only read them. The one value that screens may change is the
    // setting is_auto_stop_slot, which the next GameManager::savePlayerData() stores.
    PlayerCasinoEntity playerCasino;
    void savePlayerCasinoData();
    const CasinoParamEntity& getCasinoParam() const { return _param; }

    // ---- Terms: the periods in which the casino is open ----
    std::vector<CasinoTermEntity> getCurrTermInfoList() const;              // the terms that run now
    bool isInCasinoTerm() const { return !getCurrTermInfoList().empty(); }  // whether the casino is open
    bool isInExchangeTerm() const;     // whether the medal exchange is open, which may last longer than the casino
    void resetCasinoStatusIfNeeded();  // deletes the games and fevers of an earlier term, but no medals
    void resetLtvParamPerDay();        // called daily: resets what analytics count each day

    // ---- Medals, and the tickets for ultra fevers. `count` may be negative ----
    // Adds medals without saving. Returns by how much their number has changed: it cannot fall below 0, or rise above
    // the highest possible number.
    std::int64_t earnMedal(std::int64_t count);
    void consumeMedal(std::int64_t price);  // pays the price in medals, and saves
    int getUltraFeverTicketCount() const { return playerCasino.ultra_fever_ticket; }
    void incUltraFeverTicketCount(int count);  // adds tickets for ultra fevers, and saves
    bool decUltraFeverTicketCount();  // spends a ticket for an ultra fever, and saves; false: the player has none

    // ---- Games ----
    static constexpr int slotGame = 1;                        // the slot machine's type in the master data
    std::vector<CasinoCostEntity> getCasinoGameList() const;  // the casino's games, each with its price
    std::optional<CasinoCostEntity> getSlotCostInfo() const;  // the price of the slot machine, in tickets
    bool fillSlotCountByTicket();  // buys games at the slot machine; false: too few tickets, or the casino is closed
    bool buyMoreSlotGames();       // buys more games when none is left; false: too few tickets, or the casino is closed
    // Whether the player is playing a game, or has paid for games that are still to be played.
    bool isSlotHoldingOn() const { return playerCasino.slot_count_left > 0 || isAnyReelRotating(); }
    void setSlotPlayedFlag();   // call this when the slot machine opens; tells the analytics of the day's first visit
    bool countGameTowardsAd();  // called after each game: counts it, and returns whether to show an ad now

    // ---- The slot machine. Its reels go on turning when the player leaves it ----
    const std::array<ReelInfo, 3>& getReelInfoList();  // what the three reels show
    bool isAnyReelRotating() const;
    bool startSlot();  // starts a game: all reels turn; false: no game is left, or the reels are turning already
    ReelStop stopReel(int reel);  // stops a reel; the first stop draws the game's result, the last stop ends the game
    // Chooses what the reels show: the latest result on the pay line, and random pictures above and below.
    void chooseReelPictures();
    PictureEntity getPictureInfo(PicType picture) const;  // a picture of the reels, and the medals that it wins
    // Called by SlotLotteryService for each result that it draws. `prize` is the number of medals that the player wins.
    // It is negative for three skulls, which cost medals. Returns how many medals the player has really got or lost.
    std::int64_t payPrize(SlotLotteryService::Result result, std::int64_t prize);

    // ---- Fevers ----
    bool startUltraFever();  // spends a ticket to start an ultra fever; false: no ticket, or the reels are turning
    // Begins a fever, or raises the present one to its next stage. The caller has to save after this function, and
    // after endFever().
    void beginOrRaiseFever(SlotLotteryService::FeverType type);
    void endFever();
    // Call this when the screen of the slot machine opens. If the app was closed after a game's result was drawn, but
    // before its last reel stopped, this ends the game: a fever may still have to begin or end.
    void endInterruptedGame();

    // ---- The video that earns tickets ----
    int getTimeLeftToShowVideo() const;  // the minutes until the player can watch the next video; 0 or less: now
    bool canShowVideoInCasino() const { return getTimeLeftToShowVideo() <= 0; }
    void grantTicketsForVideo();  // also starts the wait for the next video

    // ---- The host: a character that welcomes the player, and comments on the games ----
    void setCasinoChara();  // draws a new host at random, but keeps the present one while games are left to play
    CasinoCharaEntity getCasinoCharaInfo() const;  // the present host
    // Replaces {cost} by the price, and {fill} by the number of games that the player gets for this price.
    std::string fillInSlotOffer(const std::string& text) const;
    std::optional<SlotCharaEntity> getHostReaction(SlotLotteryService::Result result) const;  // nullopt: no reaction

    // ---- Stories ----
    bool hasPlayedCasino() const { return playerCasino.has_played_casino; }
    // On the first visit, notes that the player knows the casino, and unlocks its introduction story.
    void setCasinoPlayedFlagIfNeeded();
    void earnCasinoStory(int storyId);  // adds this story to the player's story list

    // ---- The medal exchange ----
    std::vector<CasinoExchangeItemDTO> getExchangeItemList();    // all items that the player can buy with medals
    bool isOwned(const CasinoExchangeItemDTO& offer) const;      // whether the player has these clothes or this story
    bool canExchange(const CasinoExchangeItemDTO& offer) const;  // false: sold out, owned, locked, or too dear
    // Buys the item for medals, and puts it into the gift box. A story is unlocked at once instead. Returns false if
    // the player cannot buy the item.
    bool exchangeItem(CasinoExchangeItemDTO& offer);

private:
    // Marks the games and the fever as those of the current term. Call this when the player gets games or a fever:
    // otherwise, resetCasinoStatusIfNeeded() may delete them as left over from an earlier term.
    void assignGamesToCurrentTerm();
    ReelStop endSlotGame();      // ends a game whose reels have stopped; returns whether a fever has begun or ended
    void showJackpotPictures();  // lets the reels show a jackpot, but pays no medals

    CasinoParamEntity _param;
    std::array<ReelInfo, 3> _reels;
};
