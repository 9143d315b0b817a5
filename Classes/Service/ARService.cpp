#include "Service/ARService.h"
#include "DataModel/ARStampEntity.h"
#include "DataModel/Rows.h"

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

std::string ARService::getARStampImagePath() const {
    auto* game = GameManager::getInstance();
    for (const ARStampEntity& stamp : allRows<ARStampEntity>())
        if (game->isUnlockedZutaCommon(stamp, PWUtils::TimeUtil::getNow())) return stamp.image;
    return "";
}
