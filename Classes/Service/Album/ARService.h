#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <vector>

// The characters that the player has chosen for the next AR photo: at most six. When a character is removed, its place
// stays empty until getSelectInfoList() or addSelectInfo() moves the other characters up.
class ARService : public engine::Ref {
public:
    static constexpr int placeCount = 6;  // how many characters fit on a photo
    using Places = std::array<ARImageDTO, placeCount>;

    const Places& getSelectInfoList();  // returns the chosen characters; first moves empty places to the end
    bool canAddSelectInfo() const;      // whether the photo has room for another character
    bool hasSelectInfo() const;         // whether the player has chosen a character

    void initSelectInfoList() { _places = {}; }         // removes all characters
    void setARSceneStartInfo(const ARImageDTO& image);  // removes all characters, and adds this character
    void addSelectInfo(const ARImageDTO& image);  // adds a character; on a full photo, replaces the last character
    void updateSelectInfoAtIndex(int place, const ARImageDTO& image);  // puts this character into this place
    void cancelSelectInfoAtIndex(int place) { updateSelectInfoAtIndex(place, {}); }  // makes this place empty again

    // The characters from which the player can choose, in their usual clothes. They have two kinds of pictures.
    static std::vector<ARImageDTO> getStoryCharas();   // returns the tall figures, which appear in stories
    static std::vector<ARImageDTO> getSmallFigures();  // returns the small figures, which walk on the boards
    // Returns one entry for each of the clothes in which the player can photograph this character.
    static std::vector<ARImageDTO> getClothesVariants(const ARImageDTO& chara);

    std::string getARStampImagePath() const;  // the picture that is printed on each AR photo; "" if there is none

private:
    void packSelectInfoList();  // moves all characters up, so that the empty places come last

    Places _places;
};
