#pragma once
#include <string>

// A story character in one costume.
struct StoryCharaSeqDTO {
    StoryCharaSeqDTO() = default;
    StoryCharaSeqDTO(int charaId, int clothesId);

    int charaId = 0;  // 1 to 6: the party; above: NpcEntity of this number - 6; 0: nobody
    int clothesId = 0;
    std::string name;
    std::string csbName;  // the layout of the figure
};
