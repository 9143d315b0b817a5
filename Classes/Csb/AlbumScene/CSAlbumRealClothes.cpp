#include "Csb/AlbumScene/CSAlbumRealClothes.h"
#include "Module/UI/Shaders.h"
#include "Module/UI/TapGuard.h"
#include "Utils/Util.h"
#include "engine/draw/Sprite.h"
#include <map>

using namespace engine;

// A costume from the stories. After a tap, the large figure wears it, or the player learns how to unlock it.
bool CSAlbumRealClothes::init() {
    constexpr const char* unlocked = "01";
    constexpr const char* locked = "02";
    constexpr const char* placeholder = "04";

    BaseCsb::init();
    // Placeholders fill up the list of a character with few costumes.
    if (_costume.isPlaceholder) {
        playAnimation(placeholder);
        return true;
    }
    addPicture(StoryCharaSeqDTO(_charaId, _costume.clothesId));
    playAnimation(_costume.isUnlocked ? unlocked : locked);
    onTapInList(need<Widget>(getCsb(), "Clipping"), [this] { onSelect(); });
    return true;
}

void CSAlbumRealClothes::addPicture(const StoryCharaSeqDTO& chara) {
    auto* picture = chara.imageName.empty() ? nullptr : make<Sprite>(chara.imageName);
    if (!picture) return;
    // Some characters stand higher or lower in their pictures than the rest.
    static const std::map<int, float> upwardOffsets{{7, -30}, {9, 30}, {10, 10}, {12, 30}};
    if (upwardOffsets.contains(_charaId)) picture->setY(upwardOffsets.at(_charaId));

    Node* place = need(getCsb(), "Clipping/chara_node");
    place->setScale(0.75f);
    place->addChild(picture);
    if (!_costume.isUnlocked) PWUtils::Util::applyGrayShaderToChildren(place);
}
