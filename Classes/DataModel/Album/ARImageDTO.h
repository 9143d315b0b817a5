#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"

// A character on an AR photo or a card.
struct ARImageDTO {
    // The phone's camera view also knows these numbers, so they must stay.
    enum class Type { Empty = 0, Chara, SubChara, StoryChara };

    ARImageDTO() = default;
    ARImageDTO(CharaType chara, int clothes) : type(Type::Chara), charaType(chara), clothesId(clothes) {}
    explicit ARImageDTO(SubCharaType chara) : type(Type::SubChara), subCharaType(chara) {}
    explicit ARImageDTO(StoryCharaSeqDTO chara) : type(Type::StoryChara), storyCharaSeq(std::move(chara)) {}

    Type type = Type::Empty;
    CharaType charaType = CharaType::First;
    int clothesId = 0;  // only for Type::Chara
    SubCharaType subCharaType = SubCharaType::First;
    StoryCharaSeqDTO storyCharaSeq;
};
