#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

class CMCharaBlink;

// The tall figure of a speaking character, in one costume. Each line of a story may set another animation, pose and
// face; the number 0 keeps the current one. The figure of character 0, who is nobody, is empty.
class RealChara : public BaseCsb {
public:
    explicit RealChara(const StoryCharaSeqDTO& chara);
    bool init() override;
    const StoryCharaSeqDTO& getStoryCharaSeqDTO() const { return _chara; }
    bool isSameChara(int charaId) const { return _chara.charaId == charaId; }  // the costume does not matter

    void changeClothes(const StoryCharaSeqDTO& chara);
    void setAnim(int anim, bool play);  // without `play`, jumps to the animation's end
    void setPose(int pose);
    void setFace(int face);              // 1 is the neutral face
    void setTalkingState(bool talking);  // a listening character is darker and a little smaller
    // Applies the columns `anim`, `pose` and `face` of a table's row.
    template <class Row> void act(const Row& row) {
        setAnim(row.anim, true);
        setPose(row.pose);
        setFace(row.face);
    }

private:
    void initCsb();
    void findParts(engine::Node* base);

    StoryCharaSeqDTO _chara;
    std::vector<engine::Node*> _poses, _faces;
    CMCharaBlink* _blink = nullptr;
};
