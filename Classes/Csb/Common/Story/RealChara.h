#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

class CMCharaBlink;

// The tall figure of somebody who speaks, in one costume. Stories drive it line by line: 0 always keeps what is shown.
// That of nobody shows nothing, whatever it is told.
class RealChara : public BaseCsb {
public:
    explicit RealChara(const StoryCharaSeqDTO& chara);
    bool init() override;
    const StoryCharaSeqDTO& getStoryCharaSeqDTO() const { return _chara; }
    bool isSameChara(int charaId) const { return _chara.charaId == charaId; }  // in whatever costume

    void changeClothes(const StoryCharaSeqDTO& chara);
    void setAnim(int anim, bool play);  // not played, it stands as that animation ends
    void setPose(int pose);
    void setFace(int face);  // 1 is the plain one
    void setTalkingState(bool talking);
    // As the columns anim, pose and face of any row say.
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
