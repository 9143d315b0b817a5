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

// The casino: its terms, its hosts, the games that tickets buy, and the medals that the slot machine pays and the
// exchange takes. SlotLotteryService decides what the reels show.
class CasinoService : public engine::Ref {
public:
    bool init() override;  // false when the player's casino data could not be read

    // Changed in place. It is stored at every change of scene, by GameManager::savePlayerData(), and by this service.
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
    std::int64_t earnMedal(std::int64_t count);  // negative to lose medals; returns the actual change
    int getUltraFeverTicketCount() const { return playerCasino.ultra_fever_ticket; }
    // Saves, and dispatches GameEvent::updateUftCount.
    void incUltraFeverTicketCount(int count);
    bool decUltraFeverTicketCount();  // false: there is none
    bool startUltraFever();           // spends a ticket; false without one, or during a game

    // ---- Games ----
    static constexpr int slotGame = 1;  // the slot machine's type in the master data
    std::vector<CasinoCostEntity> getCasinoGameList() const;
    std::optional<CasinoCostEntity> getSlotCostInfo() const;
    bool fillSlotCountByTicket();    // false: too few tickets
    bool extendSlotCountByTicket();  // the same, bought at the machine when the games have run out
    bool isSlotHoldingOn() const { return playerCasino.slot_count_left > 0; }
    void setSlotPlayedFlag();   // reports the day's first visit to analytics
    bool countGameTowardsAd();  // true when an ad is due

    // ---- The slot machine: its reels keep turning between two visits ----
    const std::array<ReelInfo, 3>& getReelInfoList();
    bool isRotatingSlot() const;
    bool startSlot();         // uses up one game and one turn of a fever; false when none is left
    bool stopReel(int reel);  // the first draws the result, the last saves it; false if already stopped
    void layOutReels();       // chooses new pictures, with the lottery's result on the pay line
    PictureEntity getPictureInfo(PicType picture) const;

    // ---- The video that earns tickets ----
    int getTimeLeftToShowVideo() const;  // minutes; 0 or less: now
    bool canShowVideoInCasino() const { return getTimeLeftToShowVideo() <= 0; }
    void earnVideoTickets();  // also starts the wait for the next video

    // ---- The host ----
    void setCasinoChara();  // draws a new host, unless games are left
    CasinoCharaEntity getCasinoCharaInfo() const;
    std::string withSlotPrice(const std::string& text) const;  // fills {cost} and {fill} into a host's line
    std::optional<SlotCharaEntity> getSlotCharaAnim(SlotLotteryService::Result result) const;  // the host's reaction

    // ---- Stories ----
    bool hasPlayedCasino() const { return playerCasino.has_played_casino; }
    void setCasinoPlayedFlagIfNeeded();
    void earnCasinoStory(int storyId);

    // ---- The medal exchange ----
    std::vector<CasinoExchangeItemDTO> getExchangeItemList();
    // Puts the item in the gift box; a story is unlocked at once. Returns false when it is sold out or medals are
    // lacking.
    bool exchangeItem(CasinoExchangeItemDTO& offer);

private:
    CasinoParamEntity _param;
    std::array<ReelInfo, 3> _reels;
};
