#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

class CMCharaBlink;

// The tall figure of a speaking character. Each line of a story may give it another animation, pose and face, by their
// numbers; 0 keeps the current one. The character 0 is nobody: its figure is empty.
class RealChara : public BaseCsb {
public:
    explicit RealChara(const StoryCharaSeqDTO& chara);
    bool init() override;
    const StoryCharaSeqDTO& getStoryCharaSeqDTO() const { return _chara; }
    bool isSameChara(int charaId) const { return _chara.charaId == charaId; }  // the costume does not matter

    void changeClothes(const StoryCharaSeqDTO& chara);  // shows the character in this costume
    void setAnim(int anim, bool play);                  // false: only shows the last frame of the animation
    void setPose(int pose);                             // 0 keeps the current one
    void setFace(int face);                             // 1 is the neutral face; 0 keeps the current one
    void setTalkingState(bool talking);                 // makes a listener darker and a little smaller
    // Sets all three from the columns `anim`, `pose` and `face` of a table's row.
    template <class Row> void act(const Row& row) {
        setAnim(row.anim, /*play=*/true);
        setPose(row.pose);
        setFace(row.face);
    }

private:
    void initCsb();                      // loads the layout of the current costume
    void showNobody();                   // makes the figure empty
    void findParts(engine::Node* base);  // collects the poses, the facial effects and the eyes
    void blinkAgain();                   // called after an animation, during which the eyes do not blink

    StoryCharaSeqDTO _chara;
    std::vector<engine::Node*> _poses, _faces;  // usually one of each is visible
    CMCharaBlink* _blink = nullptr;
};
