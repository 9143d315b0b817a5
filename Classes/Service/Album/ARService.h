#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <vector>

// The characters that the player has chosen for the next AR photo: at most six. When a character is removed, its place
// stays empty until getSelectInfoList() or addSelectInfo() moves the other characters up.
class ARService : public engine::Ref {
public:
    static constexpr int placeCount = 6;
    using Places = std::array<ARImageDTO, placeCount>;

    const Places& getSelectInfoList();  // first moves empty places to the end
    bool canAddSelectInfo() const;
    bool hasSelectInfo() const;

    void initSelectInfoList() { _places = {}; }
    void setARSceneStartInfo(const ARImageDTO& image);  // removes the characters chosen before
    void addSelectInfo(const ARImageDTO& image);        // on a full photo, replaces the last character
    void updateSelectInfoAtIndex(int place, const ARImageDTO& image);
    void cancelSelectInfoAtIndex(int place) { updateSelectInfoAtIndex(place, {}); }

    // The characters to choose from, in their usual clothes.
    static std::vector<ARImageDTO> getStoryCharas();   // tall figures
    static std::vector<ARImageDTO> getSmallFigures();  // those that walk on the boards
    static std::vector<ARImageDTO> getClothesVariants(const ARImageDTO& chara);

    std::string getARStampImagePath() const;  // is printed on each AR photo; "": none

private:
    void packSelectInfoList();

    Places _places;
};
