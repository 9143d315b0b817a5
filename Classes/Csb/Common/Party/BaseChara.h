#pragma once
#include "Csb/Common/Party/CMCharaBlink.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"

// A small figure as it stands on boards, in rooms and in popups. It wears clothes, of which some bring a layout of
// their own, and shows how it feels.
class BaseChara : public BaseCsb {
public:
    enum class FaceType { Wait, Walk, Stroke, Expel };

    explicit BaseChara(std::string layout) : BaseCsb(std::move(layout)), _ownLayout(getCsbName()) {}
    bool init() override;
    void changeClothes(int clothesId);  // unknown ones change nothing

    void setFace(FaceType face, bool loop = true, Ended ended = {});
    FaceType getFace() const { return _face; }
    void setShy(bool shy);
    void hideShadow();
    // Small, and with its middle where an effect shows something.
    void adjustInEffect();

    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    engine::Size getSize() const { return getCollision()->size(); }

protected:
    // Some pictures are there twice, for the figure seen from either side; one set shows.
    void showSide(bool mirrored);

private:
    void prepare();
    void dress(engine::Node* part, const std::string& pictures);

    std::string _ownLayout;
    FaceType _face = FaceType::Wait;
    CMCharaBlink* _blink = nullptr;
    std::vector<engine::RefPtr<engine::Node>> _leftParts, _rightParts;
};
