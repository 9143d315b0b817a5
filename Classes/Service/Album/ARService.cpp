#include "Service/Album/ARService.h"
#include "DataModel/Album/ARStampEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "Utils/TimeUtil.h"

static bool isTaken(const ARImageDTO& image) { return image.type != ARImageDTO::Type::Empty; }

bool ARService::canAddSelectInfo() const { return !std::all_of(_places.begin(), _places.end(), isTaken); }
bool ARService::hasSelectInfo() const { return std::any_of(_places.begin(), _places.end(), isTaken); }

void ARService::packSelectInfoList() {
    auto end = std::stable_partition(_places.begin(), _places.end(), isTaken);
    std::fill(end, _places.end(), ARImageDTO());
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
    auto free = std::find_if_not(_places.begin(), _places.end(), isTaken);
    (free == _places.end() ? _places.back() : *free) = image;
}

void ARService::updateSelectInfoAtIndex(int place, const ARImageDTO& image) {
    if (place >= 0 && place < placeCount) _places[place] = image;
}

std::vector<ARImageDTO> ARService::getStoryCharas() {
    std::vector<ARImageDTO> all;
    for (int id = 1; id <= StoryCharaSeqDTO::last; ++id)
        all.emplace_back(StoryCharaSeqDTO(id, StoryCharaSeqDTO::usualClothes));
    return all;
}

std::vector<ARImageDTO> ARService::getSmallFigures() {
    std::vector<ARImageDTO> all;
    for (int id = 1; id <= idOf(CharaType::Sixth); ++id)
        all.emplace_back(charaOf(id), rowOrBlank<CharaEntity>(id).default_clothes_id);
    for (int id = 1; id <= idOf(SubCharaType::Sixth); ++id) all.emplace_back(subCharaOf(id));
    return all;
}

std::vector<ARImageDTO> ARService::getClothesVariants(const ARImageDTO& who) {
    if (who.type == ARImageDTO::Type::SubChara) return {who};
    auto* album = game()->getAlbumSvc();
    std::vector<ARImageDTO> all;
    if (who.type == ARImageDTO::Type::Chara) {
        for (const AlbumClothesInfo& clothes : album->getColothesInfoList(who.charaType))
            if (clothes.isOwned) all.emplace_back(who.charaType, clothes.id);
    } else {
        const int id = who.storyCharaSeq.charaId;
        for (const AlbumRealClothesInfo& costume : album->getRealClothesList(id))
            if (costume.isUnlocked) all.emplace_back(StoryCharaSeqDTO(id, costume.clothesId));
    }
    return all;
}

std::string ARService::getARStampImagePath() const {
    for (const ARStampEntity& stamp : allRows<ARStampEntity>())
        if (game()->isUnlockedZutaCommon(stamp, PWUtils::TimeUtil::getNow())) return stamp.image;
    return "";
}
