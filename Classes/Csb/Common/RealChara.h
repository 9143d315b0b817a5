#pragma once
#include "DataModel/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

class CMCharaBlink;

// The tall figure of somebody who speaks, in one costume. Stories drive it line by line: 0 always keeps what is shown.
class RealChara : public BaseCsb {
public:
    explicit RealChara(const StoryCharaSeqDTO& chara);
    bool init() override;
    const StoryCharaSeqDTO& getStoryCharaSeqDTO() const { return _chara; }
    bool isSameChara(int charaId) const { return _chara.charaId == charaId; }  // in whatever costume

    virtual void changeClothes(const StoryCharaSeqDTO& chara);
    virtual void setAnim(int anim, bool play);  // not played, it stands as that animation ends
    virtual void setPose(int pose);
    virtual void setFace(int face);  // 1 is the plain one
    virtual void setTalkingState(bool talking);
    // As the columns anim, pose and face of any row say.
    template <class Row> void act(const Row& row) {
        setAnim(row.anim, true);
        setPose(row.pose);
        setFace(row.face);
    }

private:
    void initCsb();

    StoryCharaSeqDTO _chara;
    std::vector<engine::Node*> _poses, _faces;
    CMCharaBlink* _blink = nullptr;
};

// The same with an outline around it, as every screen shows it.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
    bool init() override;
    void changeClothes(const StoryCharaSeqDTO& chara) override;
    void setAnim(int anim, bool play) override;
    void setPose(int pose) override;
    void setFace(int face) override;
    void setTalkingState(bool talking) override;

private:
    void drawOutline();

    RealChara* _plain = nullptr;
};
