// The pictures on the reels of the slot machine.
#include "GameManager.h"
#include "Service/CasinoService.h"
#include "Utils/Draw.h"
#include <algorithm>

using enum SlotLotteryService::Result;

static std::vector<PicType> shuffledPictures(PicType without) {
    std::vector<PicType> pictures;
    for (int picture = 0; picture < static_cast<int>(PicType::Event); ++picture) pictures.push_back(PicType(picture));
    if (GameManager::getInstance()->getSlotLotterySvc()->isPictureEvent) pictures.push_back(PicType::Event);
    std::erase(pictures, without);
    Draw::shuffle(pictures);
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

bool CasinoService::isRotatingSlot() const { return std::ranges::any_of(reelInfoList, &ReelInfo::isRotating); }

// Above and below a win, the other pictures stand.
void CasinoService::layOutReels() {
    auto result = GameManager::getInstance()->getSlotLotterySvc()->result;
    auto line = payLine(result);
    bool isWin = line[0] == line[1] && line[1] == line[2];
    auto sides = shuffledPictures(isWin ? line[0] : PicType::None);
    for (std::size_t reel = 0; reel < reelInfoList.size(); ++reel) {
        reelInfoList[reel].picture = line[reel];
        reelInfoList[reel].sidePictures = {sides[reel * 2], sides[reel * 2 + 1]};
    }
}
