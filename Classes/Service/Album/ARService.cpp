#include "Service/Album/ARService.h"
#include "DataModel/Album/ARStampEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "Utils/TimeUtil.h"

static bool isTaken(const ARImageDTO& place) { return place.type != ARImageDTO::Type::Empty; }

bool ARService::canAddSelectInfo() const { return !std::all_of(_places.begin(), _places.end(), isTaken); }
bool ARService::hasSelectInfo() const { return std::any_of(_places.begin(), _places.end(), isTaken); }

void ARService::packSelectInfoList() {
    const auto firstEmpty = std::stable_partition(_places.begin(), _places.end(), isTaken);
    std::fill(firstEmpty, _places.end(), ARImageDTO());
}

const ARService::Places& ARService::getSelectInfoList() {
    packSelectInfoList();
    return _places;
}

void ARService::setARSceneStartInfo(const ARImageDTO& image) {
    initSelectInfoList();
    addSelectInfo(image);
}

void ARService::addSelectInfo(const ARImageDTO& image) {
    packSelectInfoList();
    const auto firstEmpty = std::find_if_not(_places.begin(), _places.end(), isTaken);
    ARImageDTO& place = firstEmpty != _places.end() ? *firstEmpty : _places.back();
    place = image;
}

void ARService::updateSelectInfoAtIndex(int place, const ARImageDTO& image) {
    if (place >= 0 && place < placeCount) _places[place] = image;
}

std::vector<ARImageDTO> ARService::getStoryCharas() {
    std::vector<ARImageDTO> charas;
    for (int id = 1; id <= StoryCharaSeqDTO::last; ++id)
        charas.emplace_back(StoryCharaSeqDTO(id, StoryCharaSeqDTO::usualClothes));
    return charas;
}

std::vector<ARImageDTO> ARService::getSmallFigures() {
    std::vector<ARImageDTO> figures;
    for (int id = 1; id <= idOf(CharaType::Sixth); ++id)
        figures.emplace_back(charaOf(id), rowOrBlank<CharaEntity>(id).default_clothes_id);
    for (int id = 1; id <= idOf(SubCharaType::Sixth); ++id) figures.emplace_back(subCharaOf(id));
    return figures;
}

// The character, once in each of the clothes in which the player can take an AR photo of it.
std::vector<ARImageDTO> ARService::getClothesVariants(const ARImageDTO& chara) {
    const AlbumService* album = game()->getAlbumSvc();
    std::vector<ARImageDTO> variants;
    switch (chara.type) {
    case ARImageDTO::Type::Empty: break;
    case ARImageDTO::Type::SubChara: return {chara};  // sub characters have no other clothes
    case ARImageDTO::Type::Chara:
        for (const AlbumClothesInfo& clothes : album->getColothesInfoList(chara.charaType))
            if (clothes.isOwned) variants.emplace_back(chara.charaType, clothes.id);
        break;
    case ARImageDTO::Type::StoryChara:
        const int id = chara.storyCharaSeq.charaId;
        for (const AlbumRealClothesInfo& costume : album->getRealClothesList(id))
            if (costume.isUnlocked) variants.emplace_back(StoryCharaSeqDTO(id, costume.clothesId));
        break;
    }
    return variants;
}

std::string ARService::getARStampImagePath() const {
    for (const ARStampEntity& stamp : allRows<ARStampEntity>())
        if (game()->isUnlockedZutaCommon(stamp, PWUtils::TimeUtil::getNow())) return stamp.image;
    return "";
}
