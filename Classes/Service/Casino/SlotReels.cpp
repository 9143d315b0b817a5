// CasinoService: how the slot machine's reels start and stop, what they show, and the fevers that follow.
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/Draw.h"
#include <algorithm>

using enum SlotLotteryService::Result;
using FeverType = SlotLotteryService::FeverType;

static std::vector<PicType> shuffledPictures(PicType without) {
    auto pictures = lottery()->getShuffledPictures();
    std::erase(pictures, without);
    return pictures;
}

static std::vector<PicType> payLine(SlotLotteryService::Result result) {
    constexpr PicType skull = PicType::Skull;
    auto others = shuffledPictures(skull);
    std::vector<PicType> line;
    switch (result) {
    case NopeAll: line = {others[0], others[1], others[2]}; break;
    case NopePart: line = {others[0], others[1], others[1]}; break;
    case Skull1: line = {others[0], others[1], skull}; break;
    case Skull2: line = {others[0], skull, skull}; break;
    default: line.assign(3, SlotLotteryService::getPicType(result));
    }
    Draw::shuffle(line);
    return line;
}

// Chooses the pictures of the pay line and of the rows above and below it, which never repeat a winning picture.
void CasinoService::chooseReelPictures() {
    auto line = payLine(lottery()->result);
    auto sides = shuffledPictures(SlotLotteryService::isHitResult(lottery()->result) ? line[0] : PicType::None);
    for (std::size_t reel = 0; reel < _reels.size(); ++reel) {
        _reels[reel].picture = line[reel];
        _reels[reel].sidePictures = {sides[reel * 2], sides[reel * 2 + 1]};
    }
}

const std::array<ReelInfo, 3>& CasinoService::getReelInfoList() {
    if (_reels[0].sidePictures.empty()) chooseReelPictures();
    return _reels;
}

bool CasinoService::isRotatingSlot() const { return std::ranges::any_of(_reels, &ReelInfo::isRotating); }

bool CasinoService::startSlot() {
    if (playerCasino.slot_count_left < 1 || isRotatingSlot()) return false;
    --playerCasino.slot_count_left;
    if (lottery()->isFever()) playerCasino.fever_turn_left = std::max(playerCasino.fever_turn_left - 1, 0);
    for (ReelInfo& reel : _reels) reel.isRotating = true;
    return true;
}

ReelStop CasinoService::stopReel(int reel) {
    if (!_reels.at(reel).isRotating) return ReelStop::Refused;
    if (std::ranges::all_of(_reels, &ReelInfo::isRotating)) {
        lottery()->determineResult();
        chooseReelPictures();
    }
    _reels[reel].isRotating = false;
    return isRotatingSlot() ? ReelStop::OthersRotating : endGame();
}

std::int64_t CasinoService::applyResult(SlotLotteryService::Result result, std::int64_t prize) {
    int& misses = playerCasino.slot_nope_count_streak;
    misses = SlotLotteryService::isHitResult(result) ? 0 : misses + 1;
    playerCasino.is_fever_owed = result == Hit666;
    return earnMedal(prize);
}

// A jackpot with a fever's last game ends that fever, and begins another.
ReelStop CasinoService::endGame() {
    ReelStop end = ReelStop::GameOver;
    if (lottery()->isFever() && playerCasino.fever_turn_left < 1) {
        setFever(FeverType::None);
        end = ReelStop::FeverEnded;
    }
    if (playerCasino.is_fever_owed) {
        setFever(FeverType::Fever);
        end = ReelStop::FeverBegan;
    }
    savePlayerCasinoData();
    return end;
}

// ---- Fevers ----

void CasinoService::setFever(FeverType type) {
    int &stage = playerCasino.slot_state, &turns = playerCasino.fever_turn_left;
    bool& isUltra = playerCasino.is_in_ultra_fever;
    if (type == FeverType::None) {
        stage = turns = 0;
        isUltra = false;
        return;
    }
    playerCasino.is_fever_owed = false;
    isUltra |= type == FeverType::UltraFever;
    stage = std::max(stage, std::min(stage + 1, lottery()->getHighestFeverStage()));
    // Stages above the limit add no more turns.
    if (stage <= (isUltra ? _param.ultra_fever_turn_add_max : _param.fever_turn_add_max))
        turns += lottery()->drawFeverTurns();
}

bool CasinoService::startUltraFever() {
    if (playerCasino.ultra_fever_ticket < 1 || isRotatingSlot()) return false;
    joinTerm();
    setFever(FeverType::UltraFever);
    decUltraFeverTicketCount();  // stores both
    if (std::exchange(lottery()->result, Hit666) != Hit666) chooseReelPictures();
    return true;
}

void CasinoService::finishInterruptedGame() {
    if (!isRotatingSlot()) endGame();
}
