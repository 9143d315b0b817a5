#include "Service/Story/StoryService.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/MobCharaEntity.h"
#include "GameManager.h"
#include "Service/Event/CollaborationService.h"
#include <cstdlib>

// In the clothes of a collaboration a traveller has the name of her role. Two together have either both or none.
static std::string roleOf(int charaId, int clothesId) {
    return collaboration()->getCollaboCharaNameIfCollaboStoryClothesId(charaId, clothesId);
}
static std::string nameOf(int charaId, int clothesId) {
    std::string role = roleOf(charaId, clothesId);
    return role.empty() ? StoryCharaSeqDTO(charaId, clothesId).name : role;
}
static std::string namesOfBoth(const CommonStoryEntity& line) {
    std::string left = roleOf(line.left_chara_id, line.left_clothes),
                right = roleOf(line.right_chara_id, line.right_clothes);
    if (left.empty() || right.empty()) {
        left = StoryCharaSeqDTO(line.left_chara_id, line.left_clothes).name;
        right = StoryCharaSeqDTO(line.right_chara_id, line.right_clothes).name;
    }
    return left + " " + right;
}

std::string StoryLine::speakerOf(const CommonStoryEntity& line) {
    if (!line.mob_chara_id.empty()) return rowOrBlank<MobCharaEntity>(std::atoi(line.mob_chara_id.c_str())).name;
    switch (line.talking_chara) {
    case Left: return nameOf(line.left_chara_id, line.left_clothes);
    case Right: return nameOf(line.right_chara_id, line.right_clothes);
    case Both: return namesOfBoth(line);
    default: return "";
    }
}

bool StoryLine::isSameSpeaker(const CommonStoryEntity& line, const CommonStoryEntity& other) {
    if (isMovie(line) || isMovie(other) || line.mob_chara_id != other.mob_chara_id) return false;
    if (!line.mob_chara_id.empty()) return true;
    auto speakers = [](const CommonStoryEntity& line) -> std::vector<int> {
        switch (line.talking_chara) {
        case Left: return {line.left_chara_id};
        case Right: return {line.right_chara_id};
        case Both: return {line.left_chara_id, line.right_chara_id};
        default: return {};
        }
    };
    return speakers(line) == speakers(other);
}

template <class Line> static void keep(Line& line, const Line& before, std::initializer_list<int Line::*> states) {
    for (auto state : states)
        if (line.*state == 0) line.*state = before.*state;
}

void StoryLine::keepStates(CommonMonologueEntity& line, const CommonMonologueEntity& before) {
    using Line = CommonMonologueEntity;
    keep<Line>(line, before, {&Line::left_anim, &Line::left_pose, &Line::left_face});
}

void StoryLine::keepStates(CommonStoryEntity& line, const CommonStoryEntity& before) {
    using Line = CommonStoryEntity;
    keep<Line>(line, before,
               {&Line::left_anim, &Line::left_pose, &Line::left_face, &Line::right_anim, &Line::right_pose,
                &Line::right_face});
}
