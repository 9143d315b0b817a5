#pragma once
#include "DataModel/Casino/CasinoCharaEntity.h"
#include "DataModel/Casino/CasinoCostEntity.h"
#include "DataModel/Casino/CasinoExchangeItemDTO.h"
#include "DataModel/Casino/CasinoParamEntity.h"
#include "DataModel/Casino/CasinoTermEntity.h"
#include "DataModel/Casino/PictureEntity.h"
#include "DataModel/Casino/PlayerCasinoEntity.h"
#include "DataModel/Casino/SlotCharaEntity.h"
#include "GameEvents.h"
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

// The casino: when it is open, its hosts, the games that tickets buy, and the medals that the slot machine pays and the
// exchange takes. What the slot machine's reels show is the lottery's to say.
class CasinoService : public engine::Ref {
public:
    bool init() override;  // false: the player's part could not be read

    // Changed in place; stored with every change of scene, with GameManager::savePlayerData(), and here.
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
    std::int64_t earnMedal(std::int64_t count);  // negative: loses them. Returns by how many the player's count changed
    int getUltraFeverTicketCount() const { return playerCasino.ultra_fever_ticket; }
    // Stored, and told by GameEvent::updateUftCount.
    void incUltraFeverTicketCount(int count);
    bool decUltraFeverTicketCount();  // false: there is none
    bool startUltraFever();  // for a ticket; the reels then show the jackpot. False: there is none, or a game runs

    // ---- Games ----
    static constexpr int slotGame = 1;  // the type of its rows
    std::vector<CasinoCostEntity> getCasinoGameList() const;
    std::optional<CasinoCostEntity> getSlotCostInfo() const;
    bool fillSlotCountByTicket();    // false: too few tickets
    bool extendSlotCountByTicket();  // the same at the machine, when the games have run out
    bool isSlotHoldingOn() const { return playerCasino.slot_count_left > 0; }
    void setSlotPlayedFlag();   // analytics hear of the day's first visit
    bool countGameTowardsAd();  // true: one is to be shown now

    // ---- The slot machine: its reels turn on between two visits ----
    const std::array<ReelInfo, 3>& getReelInfoList();
    bool isRotatingSlot() const;
    bool startSlot();         // takes one game, and a turn of the fever that runs; false: none is left
    bool stopReel(int reel);  // the first one draws the result, the last one stores it; false: it stands already
    void layOutReels();       // other pictures, which show the lottery's result on the pay line
    PictureEntity getPictureInfo(PicType picture) const;

    // ---- The video that earns tickets ----
    int getTimeLeftToShowVideo() const;  // minutes; 0 or less: now
    bool canShowVideoInCasino() const { return getTimeLeftToShowVideo() <= 0; }
    void earnVideoTickets();  // and the wait for the next one begins

    // ---- The host ----
    void setCasinoChara();  // somebody else may have the next shift, but nobody leaves during a game
    CasinoCharaEntity getCasinoCharaInfo() const;
    std::string withSlotPrice(const std::string& text) const;  // what the host says, with {cost} and {fill}
    std::optional<SlotCharaEntity> getSlotCharaAnim(SlotLotteryService::Result result) const;  // how the host takes it

    // ---- Stories ----
    bool hasPlayedCasino() const { return playerCasino.has_played_casino; }
    void setCasinoPlayedFlagIfNeeded();
    void earnCasinoStory(int storyId);

    // ---- The medal exchange ----
    std::vector<CasinoExchangeItemDTO> getExchangeItemList();
    // Into the gift box; a story is the player's at once. False: sold out, or too few medals.
    bool exchangeItem(CasinoExchangeItemDTO& offer);

private:
    CasinoParamEntity _param;
    std::array<ReelInfo, 3> _reels;
};
