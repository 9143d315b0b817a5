#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <vector>

// The characters that the player has chosen for the next AR photo: at most six. When one is removed, its place stays
// empty until getSelectInfoList() or addSelectInfo() moves the others up.
class ARService : public engine::Ref {
public:
    static constexpr int placeCount = 6;
    using Places = std::array<ARImageDTO, placeCount>;

    const Places& getSelectInfoList();  // the chosen characters; empty places come last
    bool canAddSelectInfo() const;      // a place is empty
    bool hasSelectInfo() const;         // at least one character is chosen

    void initSelectInfoList() { _places = {}; }         // removes all characters
    void setARSceneStartInfo(const ARImageDTO& image);  // removes all characters, and adds this one
    void addSelectInfo(const ARImageDTO& image);        // replaces the last character when all places are taken
    void updateSelectInfoAtIndex(int place, const ARImageDTO& image);  // puts a character into this place
    void cancelSelectInfoAtIndex(int place) { updateSelectInfoAtIndex(place, {}); }

    // The characters to choose from, in their usual clothes: as they look in the stories, or as small board figures.
    static std::vector<ARImageDTO> getStoryCharas();
    static std::vector<ARImageDTO> getSmallFigures();
    // The same character in each of the clothes that the player has for it.
    static std::vector<ARImageDTO> getClothesVariants(const ARImageDTO& chara);

    std::string getARStampImagePath() const;  // the picture that is printed on the photos; "": none

private:
    void packSelectInfoList();  // moves the empty places to the end

    Places _places;
};
