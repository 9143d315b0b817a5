#pragma once
#include <string>

// A story character in one costume. One who has no row is nobody, with empty texts.
struct StoryCharaSeqDTO {
    // By their numbers: the party, then the sub characters, then those whom one only meets in stories.
    static constexpr int lastOfParty = 6, lastSubChara = 12, last = 16;
    static constexpr int usualClothes = 1;

    StoryCharaSeqDTO() = default;
    StoryCharaSeqDTO(int charaId, int clothesId);

    int charaId = 0;  // 1 to 6: the party; above: NpcEntity of this number - 6; 0: nobody
    int clothesId = 0;
    std::string name;
    std::string csbName;    // the layout of the figure
    std::string imageName;  // its still picture
};
