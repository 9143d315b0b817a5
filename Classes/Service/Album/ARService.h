#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <vector>

// The characters chosen for the next AR photo: six places, which keep their characters until the choice starts over.
// Reading or adding closes the gaps left by removing a character.
class ARService : public engine::Ref {
public:
    static constexpr int placeCount = 6;
    using Places = std::array<ARImageDTO, placeCount>;

    const Places& getSelectInfoList();
    bool canAddSelectInfo() const;
    bool hasSelectInfo() const;

    void initSelectInfoList() { _places = {}; }
    void setARSceneStartInfo(const ARImageDTO& image);  // starts a new choice with only this character
    void addSelectInfo(const ARImageDTO& image);        // replaces the last one when all places are taken
    void updateSelectInfoAtIndex(int place, const ARImageDTO& image);
    void cancelSelectInfoAtIndex(int place) { updateSelectInfoAtIndex(place, {}); }

    // The characters to choose from, in their usual clothes; and one character in all the clothes that the player has
    // for her.
    static std::vector<ARImageDTO> getStoryCharas();
    static std::vector<ARImageDTO> getSmallFigures();
    static std::vector<ARImageDTO> getClothesVariants(const ARImageDTO& who);

    std::string getARStampImagePath() const;  // printed on the photos; "" for none

private:
    void packSelectInfoList();

    Places _places;
};
