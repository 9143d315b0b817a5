#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <vector>

// The characters that the player has chosen for the next AR photo: at most six. Removing one leaves its place empty,
// until getSelectInfoList() or addSelectInfo() moves the others up.
class ARService : public engine::Ref {
public:
    static constexpr int placeCount = 6;
    using Places = std::array<ARImageDTO, placeCount>;

    const Places& getSelectInfoList();
    bool canAddSelectInfo() const;
    bool hasSelectInfo() const;

    void initSelectInfoList() { _places = {}; }
    void setARSceneStartInfo(const ARImageDTO& image);  // removes all characters, and adds this one
    void addSelectInfo(const ARImageDTO& image);        // replaces the last character when all places are taken
    void updateSelectInfoAtIndex(int place, const ARImageDTO& image);
    void cancelSelectInfoAtIndex(int place) { updateSelectInfoAtIndex(place, {}); }

    // The characters to choose from, in their usual clothes: as they look in the stories, or as small board figures.
    static std::vector<ARImageDTO> getStoryCharas();
    static std::vector<ARImageDTO> getSmallFigures();
    // One character in all the clothes that the player has for it.
    static std::vector<ARImageDTO> getClothesVariants(const ARImageDTO& chara);

    std::string getARStampImagePath() const;  // printed on the photos; "" for none

private:
    void packSelectInfoList();

    Places _places;
};
