#pragma once

namespace ZutaUtils::CharaUtil {

// Of a character's still picture, in points.
struct StoryCharaMeasures {
    float height;
    float offsetFromTop;  // of the head; cards do not show the empty part above it
};

constexpr StoryCharaMeasures measuresOf(int storyChara) {
    constexpr StoryCharaMeasures all[] = {{452, 72}, {452, 75}, {452, 74},  {430, 92},  {452, 72}, {445, 82},
                                          {510, 34}, {465, 65}, {362, 142}, {390, 130}, {440, 98}, {356, 146},
                                          {475, 60}, {468, 74}, {440, 76},  {566, 33}};
    const bool isKnown = storyChara >= 1 && storyChara <= 16;
    return isKnown ? all[storyChara - 1] : all[0];
}

constexpr float getStoryCharaDefaultHeight(int storyChara) { return measuresOf(storyChara).height; }
constexpr float getStoryCharaDefaultOffsetHeightFromTop(int storyChara) { return measuresOf(storyChara).offsetFromTop; }

}  // namespace ZutaUtils::CharaUtil
