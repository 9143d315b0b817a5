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

// Draws three pictures that show the result.
static std::vector<PicType> drawPayLine(SlotLotteryService::Result result) {
    constexpr PicType skull = PicType::Skull;
    const std::vector<PicType> others = shuffledPictures(skull);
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

void CasinoService::chooseReelPictures() {
    const std::vector<PicType> line = drawPayLine(lottery()->result);
    // The rows above and below the pay line never repeat a winning picture.
    const PicType winningPicture = SlotLotteryService::isHitResult(lottery()->result) ? line[0] : PicType::None;
    const std::vector<PicType> sides = shuffledPictures(winningPicture);
    for (std::size_t reel = 0; reel < _reels.size(); ++reel) {
        _reels[reel].picture = line[reel];
        _reels[reel].sidePictures = {sides[reel * 2], sides[reel * 2 + 1]};
    }
}

const std::array<ReelInfo, 3>& CasinoService::getReelInfoList() {
    const bool arePicturesChosen = !_reels[0].sidePictures.empty();
    if (!arePicturesChosen) chooseReelPictures();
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
    const bool isFirstToStop = std::ranges::all_of(_reels, &ReelInfo::isRotating);
    if (isFirstToStop) {
        lottery()->determineResult();
        chooseReelPictures();
    }
    _reels[reel].isRotating = false;
    return isRotatingSlot() ? ReelStop::OthersRotating : endGame();
}

std::int64_t CasinoService::applyResult(SlotLotteryService::Result result, std::int64_t prize) {
    int& missesInRow = playerCasino.slot_nope_count_streak;
    missesInRow = SlotLotteryService::isHitResult(result) ? 0 : missesInRow + 1;
    playerCasino.is_fever_owed = result == Hit666;
    return earnMedal(prize);
}

ReelStop CasinoService::endGame() {
    ReelStop outcome = ReelStop::GameOver;
    const bool wasLastOfFever = lottery()->isFever() && playerCasino.fever_turn_left < 1;
    if (wasLastOfFever) {
        setFever(FeverType::None);
        outcome = ReelStop::FeverEnded;
    }
    if (playerCasino.is_fever_owed) {  // also after a fever's last game, which then ends one fever and begins another
        setFever(FeverType::Fever);
        outcome = ReelStop::FeverBegan;
    }
    savePlayerCasinoData();
    return outcome;
}

// ---- Fevers ----

// A fever has stages, which change the odds. Each new one adds some games, up to a limit.
void CasinoService::setFever(FeverType type) {
    int& stage = playerCasino.slot_state;
    int& turnsLeft = playerCasino.fever_turn_left;
    bool& isUltra = playerCasino.is_in_ultra_fever;
    if (type == FeverType::None) {
        stage = 0;
        turnsLeft = 0;
        isUltra = false;
        return;
    }
    playerCasino.is_fever_owed = false;
    if (type == FeverType::UltraFever) isUltra = true;  // an ordinary fever does not end an ultra fever
    const bool canRise = stage < lottery()->getHighestFeverStage();
    if (canRise) ++stage;
    const int lastStageWithTurns = isUltra ? _param.ultra_fever_turn_add_max : _param.fever_turn_add_max;
    if (stage <= lastStageWithTurns) turnsLeft += lottery()->drawFeverTurns();
}

bool CasinoService::startUltraFever() {
    if (playerCasino.ultra_fever_ticket < 1 || isRotatingSlot()) return false;
    storeCurrentTerm();
    setFever(FeverType::UltraFever);
    decUltraFeverTicketCount();         // also saves the fever
    if (lottery()->result != Hit666) {  // the reels then show a jackpot
        lottery()->result = Hit666;
        chooseReelPictures();
    }
    return true;
}

void CasinoService::finishInterruptedGame() {
    if (!isRotatingSlot()) endGame();
}
