#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <vector>

// Who is to stand in the next photo of the AR camera: six places, which keep what the player chose until the choice
// begins anew. Reading or adding closes the gaps that were left by taking somebody away.
class ARService : public engine::Ref {
public:
    static constexpr int placeCount = 6;
    using Places = std::array<ARImageDTO, placeCount>;

    const Places& getSelectInfoList();
    bool canAddSelectInfo() const;
    bool hasSelectInfo() const;

    void initSelectInfoList() { _places = {}; }
    void setARSceneStartInfo(const ARImageDTO& image);  // the only one
    void addSelectInfo(const ARImageDTO& image);        // in place of the last one when all places are taken
    void updateSelectInfoAtIndex(int place, const ARImageDTO& image);
    void cancelSelectInfoAtIndex(int place) { updateSelectInfoAtIndex(place, {}); }

    // Whom there is to choose, in their usual clothes; and one of them in all that the player has for her.
    static std::vector<ARImageDTO> getStoryCharas();
    static std::vector<ARImageDTO> getSmallFigures();
    static std::vector<ARImageDTO> getInAllClothes(const ARImageDTO& who);

    std::string getARStampImagePath() const;  // printed on the photos; "" for none

private:
    void packSelectInfoList();

    Places _places;
};
