#include "Service/Story/StoryService.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/MobCharaEntity.h"
#include "GameManager.h"
#include "Service/Event/CollaborationService.h"
#include <cstdlib>

// The name of the role that the character plays in a collaboration's clothes; "" for other clothes.
static std::string getRoleName(int charaId, int clothesId) {
    return collaboration()->getCollaboCharaNameIfCollaboStoryClothesId(charaId, clothesId);
}
static std::string getOwnName(int charaId, int clothesId) { return StoryCharaSeqDTO(charaId, clothesId).name; }

static std::string getName(int charaId, int clothesId) {
    const std::string role = getRoleName(charaId, clothesId);
    return role.empty() ? getOwnName(charaId, clothesId) : role;
}

static std::string getBothNames(const CommonStoryEntity& line) {
    const std::string leftRole = getRoleName(line.left_chara_id, line.left_clothes);
    const std::string rightRole = getRoleName(line.right_chara_id, line.right_clothes);
    if (!leftRole.empty() && !rightRole.empty()) return leftRole + " " + rightRole;
    return getOwnName(line.left_chara_id, line.left_clothes) + " " +
           getOwnName(line.right_chara_id, line.right_clothes);
}

// A speaker who is heard, but does not appear ("mob"), has a name in another table.
std::string StoryLine::speakerOf(const CommonStoryEntity& line) {
    if (!line.mob_chara_id.empty()) return rowOrBlank<MobCharaEntity>(std::atoi(line.mob_chara_id.c_str())).name;
    switch (line.talking_chara) {
    case Left: return getName(line.left_chara_id, line.left_clothes);
    case Right: return getName(line.right_chara_id, line.right_clothes);
    case Both: return getBothNames(line);
    default: return "";
    }
}

static std::vector<int> getSpeakerIds(const CommonStoryEntity& line) {
    switch (line.talking_chara) {
    case StoryLine::Left: return {line.left_chara_id};
    case StoryLine::Right: return {line.right_chara_id};
    case StoryLine::Both: return {line.left_chara_id, line.right_chara_id};
    default: return {};
    }
}

bool StoryLine::isSameSpeaker(const CommonStoryEntity& line, const CommonStoryEntity& other) {
    if (isMovie(line) || isMovie(other)) return false;
    if (line.mob_chara_id != other.mob_chara_id) return false;
    const bool isMobChara = !line.mob_chara_id.empty();
    return isMobChara || getSpeakerIds(line) == getSpeakerIds(other);
}

static void inherit(int& value, int previous) {
    constexpr int unchanged = 0;
    if (value == unchanged) value = previous;
}

void StoryLine::inheritPoses(CommonMonologueEntity& line, const CommonMonologueEntity& previous) {
    inherit(line.left_anim, previous.left_anim);
    inherit(line.left_pose, previous.left_pose);
    inherit(line.left_face, previous.left_face);
}

// Where the line has a 0, the characters keep their pose, face or animation from the line before.
void StoryLine::inheritPoses(CommonStoryEntity& line, const CommonStoryEntity& previous) {
    inherit(line.left_anim, previous.left_anim);
    inherit(line.left_pose, previous.left_pose);
    inherit(line.left_face, previous.left_face);
    inherit(line.right_anim, previous.right_anim);
    inherit(line.right_pose, previous.right_pose);
    inherit(line.right_face, previous.right_face);
}
