#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

class CMCharaBlink;

// The tall ("real") figure of a character who speaks, as in the stories. On boards, characters have small figures
// instead (BaseChara). Each line of a story may give the figure another animation, pose and face, by their numbers; 0
// keeps the current one. The character 0 is nobody, and has an empty figure.
class RealChara : public BaseCsb {
public:
    explicit RealChara(const StoryCharaSeqDTO& chara);
    bool init() override;
    const StoryCharaSeqDTO& getStoryCharaSeqDTO() const { return _chara; }
    bool isSameChara(int charaId) const { return _chara.charaId == charaId; }  // ignores the costume

    void changeClothes(const StoryCharaSeqDTO& chara);  // shows the character in this costume
    void setAnim(int anim, bool play);                  // `play` false: shows only the animation's last frame
    void setPose(int pose);                             // shows this pose; 0 keeps the current pose
    void setFace(int face);              // shows this facial effect; 1 shows none, and 0 keeps the current one
    void setTalkingState(bool talking);  // false makes the figure darker and smaller, like a listener
    // Sets the animation, the pose and the face from the columns `anim`, `pose` and `face` of a table's row.
    template <class Row> void takePoseFrom(const Row& row) {
        setAnim(row.anim, /*play=*/true);
        setPose(row.pose);
        setFace(row.face);
    }

private:
    void initCsb();      // loads the layout of the current costume
    void clearFigure();  // removes the figure; called if there is no character, or no layout for the character
    void findParts(engine::Node* base);  // collects the poses and the facial effects
    void addEyes(engine::Node* base);    // adds blinking eyes
    void resumeBlinking();               // lets the eyes blink again, after an animation

    StoryCharaSeqDTO _chara;
    std::vector<engine::Node*> _poses;          // the nodes of all poses, of which usually one is visible
    std::vector<engine::Node*> _facialEffects;  // the nodes of effects such as sweat on the face
    CMCharaBlink* _blinkingEyes = nullptr;
};
