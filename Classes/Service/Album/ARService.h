#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <vector>

// The characters that the player has chosen for the next AR photo: at most six. When one is removed, its place stays
// empty until getSelectInfoList() or addSelectInfo() moves the others up.
class ARService : public engine::Ref {
public:
    static constexpr int placeCount = 6;  // how many characters fit on a photo
    using Places = std::array<ARImageDTO, placeCount>;

    const Places& getSelectInfoList();  // the chosen characters; empty places come last
    bool canAddSelectInfo() const;      // whether a place is still empty
    bool hasSelectInfo() const;         // whether the player has chosen a character

    void initSelectInfoList() { _places = {}; }         // removes all characters
    void setARSceneStartInfo(const ARImageDTO& image);  // removes all characters, and adds this one
    void addSelectInfo(const ARImageDTO& image);        // replaces the last character when all places are taken
    void updateSelectInfoAtIndex(int place, const ARImageDTO& image);  // puts a character into this place
    // Removes the character from this place, which stays empty for now.
    void cancelSelectInfoAtIndex(int place) { updateSelectInfoAtIndex(place, {}); }

    // All characters from which the player can choose, in their usual clothes.
    static std::vector<ARImageDTO> getStoryCharas();   // as tall figures, which the stories show
    static std::vector<ARImageDTO> getSmallFigures();  // as small figures, which walk on the boards
    // Returns the same character once for each of the clothes that the player has for it.
    static std::vector<ARImageDTO> getClothesVariants(const ARImageDTO& chara);

    std::string getARStampImagePath() const;  // the picture that is printed on each AR photo; "" if there is none

private:
    void packSelectInfoList();  // moves all characters up, so that the empty places come last

    Places _places;
};
