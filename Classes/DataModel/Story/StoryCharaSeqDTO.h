#pragma once
#include <string>

// A story character in certain clothes. Unknown: charaId is 0, and the texts are empty.
struct StoryCharaSeqDTO {
    // The party's ids come first, then the sub characters', then those who appear only in stories.
    static constexpr int lastOfParty = 6, lastSubChara = 12, last = 16;
    static constexpr int usualClothes = 1;  // for every character

    StoryCharaSeqDTO() = default;
    // Takes the usual clothes if only a newer app has the wanted ones.
    StoryCharaSeqDTO(int chara, int wantedClothes);
    static std::string figureOf(int charaId, int clothesId);  // a file name without extension

    int charaId = 0;  // 0: nobody; 1 to 6: the party; from 7: the NpcEntity charaId - 6
    int clothesId = 0;
    std::string name;
    std::string csbName;  // "": none
    std::string imageName;
};
