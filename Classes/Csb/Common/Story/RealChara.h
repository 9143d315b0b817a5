#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

class CMCharaBlink;

// The tall ("real") figure of a character who speaks, as in the stories. Each line may give it another animation, pose
// and face, by their numbers; 0 keeps the current one. The character 0 is nobody, and has an empty figure.
class RealChara : public BaseCsb {
public:
    explicit RealChara(const StoryCharaSeqDTO& chara);
    bool init() override;
    const StoryCharaSeqDTO& getStoryCharaSeqDTO() const { return _chara; }
    bool isSameChara(int charaId) const { return _chara.charaId == charaId; }  // in any costume

    void changeClothes(const StoryCharaSeqDTO& chara);
    void setAnim(int anim, bool play);  // `play` false: only the last frame
    void setPose(int pose);
    void setFace(int face);              // a facial effect, such as sweat; 1 is none
    void setTalkingState(bool talking);  // false: darker and smaller, like a listener
    template <class Row> void takePoseFrom(const Row& row) {
        setAnim(row.anim, /*play=*/true);
        setPose(row.pose);
        setFace(row.face);
    }

private:
    void initCsb();
    void clearFigure();
    void findParts(engine::Node* base);
    void addEyes(engine::Node* base);
    void resumeBlinking();

    StoryCharaSeqDTO _chara;
    std::vector<engine::Node*> _poses;  // usually, one of them is visible
    std::vector<engine::Node*> _facialEffects;
    CMCharaBlink* _blinkingEyes = nullptr;
};
