// The part of CasinoService for the slot machine's reels and fevers.
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/Random.h"
#include <algorithm>

using enum SlotLotteryService::Result;
using FeverType = SlotLotteryService::FeverType;

static std::vector<PicType> getShuffledPicturesExcept(PicType excluded) {
    auto pictures = lottery()->getShuffledPictures();
    std::erase(pictures, excluded);
    return pictures;
}

// The pictures on which the three reels stop. The game's result is already drawn.
static std::vector<PicType> drawPayLine(SlotLotteryService::Result result) {
    constexpr PicType skull = PicType::Skull;
    const std::vector<PicType> others = getShuffledPicturesExcept(skull);
    std::vector<PicType> line;
    switch (result) {
    case NopeAll: line = {others[0], others[1], others[2]}; break;
    case NopePart: line = {others[0], others[1], others[1]}; break;
    case Skull1: line = {others[0], others[1], skull}; break;
    case Skull2: line = {others[0], skull, skull}; break;
    default: line.assign(3, SlotLotteryService::getPicType(result));
    }
    Random::shuffle(line);
    return line;
}

// The pay line shows the pictures of the game's result. Each reel also gets a picture above and one below that line,
// but not the winning one.
void CasinoService::chooseReelPictures() {
    const std::vector<PicType> line = drawPayLine(lottery()->result);
    const PicType winningPicture = SlotLotteryService::isHitResult(lottery()->result) ? line[0] : PicType::None;
    const std::vector<PicType> sides = getShuffledPicturesExcept(winningPicture);  // at least seven; six are needed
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

bool CasinoService::isAnyReelRotating() const { return std::ranges::any_of(_reels, &ReelInfo::isRotating); }

bool CasinoService::startSlot() {
    if (playerCasino.slot_count_left < 1 || isAnyReelRotating()) return false;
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
    return isAnyReelRotating() ? ReelStop::OthersRotating : endSlotGame();
}

std::int64_t CasinoService::payPrize(SlotLotteryService::Result result, std::int64_t prize) {
    int& missesInRow = playerCasino.slot_nope_count_streak;
    missesInRow = SlotLotteryService::isHitResult(result) ? 0 : missesInRow + 1;
    playerCasino.is_fever_owed = result == Hit666;  // the fever begins when the last reel has stopped
    return earnMedal(prize);
}

// Called when all reels have stopped. A fever, which gives the player better odds for some games, may end or begin now.
ReelStop CasinoService::endSlotGame() {
    ReelStop outcome = ReelStop::GameOver;  // the usual end of a game, without a change of fevers
    const bool wasLastOfFever = lottery()->isFever() && playerCasino.fever_turn_left < 1;
    if (wasLastOfFever) {
        endFever();
        outcome = ReelStop::FeverEnded;
    }
    // The game was a jackpot. It begins a fever, even if the last one has just ended. A fever that still goes on
    // reaches its next stage, which the result also calls FeverBegan.
    if (playerCasino.is_fever_owed) {
        beginOrRaiseFever(FeverType::Fever);  // also sets is_fever_owed to false
        outcome = ReelStop::FeverBegan;
    }
    savePlayerCasinoData();
    return outcome;
}

// ---- Fevers ----

void CasinoService::endFever() {
    playerCasino.slot_state = 0;
    playerCasino.fever_turn_left = 0;
    playerCasino.is_in_ultra_fever = false;
}

// In a fever, the player has better odds for some games ("turns"). This begins a fever. If one goes on already, it
// reaches its next stage, which has odds of its own.
void CasinoService::beginOrRaiseFever(FeverType type) {
    playerCasino.is_fever_owed = false;  // true after a jackpot, until its fever begins
    bool& isUltra = playerCasino.is_in_ultra_fever;
    if (type == FeverType::UltraFever) isUltra = true;  // an ordinary fever does not end an ultra fever
    int& stage = playerCasino.slot_state;               // 0 without a fever
    if (stage < lottery()->getHighestFeverStage()) ++stage;

    // Only the first stages add games to the fever. The master data tells the last one that does.
    const int lastStageWithMoreGames = isUltra ? _param.ultra_fever_turn_add_max : _param.fever_turn_add_max;
    if (stage <= lastStageWithMoreGames) playerCasino.fever_turn_left += lottery()->pickRandomFeverTurns();
}

// The player uses a ticket for an ultra fever: some games with better odds and higher prizes.
bool CasinoService::startUltraFever() {
    if (playerCasino.ultra_fever_ticket < 1 || isAnyReelRotating()) return false;
    beginOrRaiseFever(FeverType::UltraFever);
    assignGamesToCurrentTerm();  // else the fever could be deleted as one from an earlier opening of the casino
    decUltraFeverTicketCount();  // also saves the fever
    showJackpotPictures();
    return true;
}

// An ordinary fever begins with a jackpot, so an ultra fever shows one, too. This one wins no medals, and is not saved.
void CasinoService::showJackpotPictures() {
    const bool isShown = lottery()->result == Hit666;
    if (isShown) return;
    lottery()->result = Hit666;
    chooseReelPictures();
}

void CasinoService::endInterruptedGame() {
    if (!isAnyReelRotating()) endSlotGame();
}
