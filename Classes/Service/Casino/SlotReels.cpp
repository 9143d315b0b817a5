// CasinoService: how the slot machine's reels start and stop, and what they show.
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/Draw.h"
#include <algorithm>

using enum SlotLotteryService::Result;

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
void CasinoService::layOutReels() {
    auto line = payLine(lottery()->result);
    auto sides = shuffledPictures(SlotLotteryService::isHitResult(lottery()->result) ? line[0] : PicType::None);
    for (std::size_t reel = 0; reel < _reels.size(); ++reel) {
        _reels[reel].picture = line[reel];
        _reels[reel].sidePictures = {sides[reel * 2], sides[reel * 2 + 1]};
    }
}

const std::array<ReelInfo, 3>& CasinoService::getReelInfoList() {
    if (_reels[0].sidePictures.empty()) layOutReels();
    return _reels;
}

bool CasinoService::isRotatingSlot() const { return std::ranges::any_of(_reels, &ReelInfo::isRotating); }

bool CasinoService::startSlot() {
    if (!isSlotHoldingOn() || isRotatingSlot()) return false;
    --playerCasino.slot_count_left;
    if (lottery()->isFever()) playerCasino.fever_turn_left = std::max(playerCasino.fever_turn_left - 1, 0);
    for (ReelInfo& reel : _reels) reel.isRotating = true;
    return true;
}

bool CasinoService::stopReel(int reel) {
    if (!_reels.at(reel).isRotating) return false;
    if (std::ranges::all_of(_reels, &ReelInfo::isRotating)) {
        lottery()->determineResult();
        layOutReels();
    }
    _reels[reel].isRotating = false;
    if (!isRotatingSlot()) savePlayerCasinoData();
    return true;
}
