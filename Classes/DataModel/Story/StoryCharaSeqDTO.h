#pragma once
#include <string>

// A story character in certain clothes. If there is no character with the given id, charaId is 0, and the texts are
// empty.
struct StoryCharaSeqDTO {
    // The ranges of ids: the party, then the sub characters, then those who appear only in stories.
    static constexpr int lastOfParty = 6, lastSubChara = 12, last = 16;
    static constexpr int usualClothes = 1;  // for every character

    StoryCharaSeqDTO() = default;
    // If only a newer app has these clothes, takes the usual ones.
    StoryCharaSeqDTO(int chara, int wantedClothes);
    static std::string figureOf(int charaId, int clothesId);  // a file name without extension

    int charaId = 0;  // 1 to 6: a character of the party; from 7: the NpcEntity with the id charaId - 6; 0: nobody
    int clothesId = 0;
    std::string name;
    std::string csbName;  // "": the character has no layout
    std::string imageName;
};
