#pragma once

// The sizes of the still pictures that show the characters of the stories. The characters' ids go from 1 to 16.
namespace ZutaUtils::CharaUtil {

struct StoryCharaMeasures {
    float height;
    float offsetFromTop;  // the height of the empty part above the head, which cards do not show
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
