#pragma once
#include "DataModel/CharaDTO.h"
#include "DataModel/StoryCharaSeqDTO.h"
#include "DataModel/SubCharaEntity.h"

// Somebody to stand in a photo of the AR camera.
struct ARImageDTO {
    enum class Type { Empty = 0, Chara, SubChara, StoryChara };  // the camera groups its pictures by these numbers

    Type type = Type::Empty;
    CharaType charaType = CharaType::First;
    int clothesId = 0;  // of the Chara
    SubCharaType subCharaType = SubCharaType::First;
    StoryCharaSeqDTO storyCharaSeq;
};
