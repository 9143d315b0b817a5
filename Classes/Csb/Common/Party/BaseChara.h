#pragma once
#include "Csb/Common/Party/CMCharaBlink.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"

// The small figure of a character, as used on boards, in rooms and in popups. It wears clothes, some of which have
// their own layout, and shows a facial expression.
class BaseChara : public BaseCsb {
public:
    enum class FaceType { Wait, Walk, Stroke, Expel };

    explicit BaseChara(std::string layout) : BaseCsb(std::move(layout)), _ownLayout(getCsbName()) {}
    bool init() override;
    void changeClothes(int clothesId);  // an unknown id changes nothing

    void setFace(FaceType face, bool loop = true, Ended ended = {});
    FaceType getFace() const { return _face; }
    void setShy(bool shy);
    void hideShadow();
    // Scales the figure down and centres it on its position, for use in an effect.
    void adjustInEffect();

    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    engine::Size getSize() const override { return getCollision()->size(); }

protected:
    // Some parts exist twice, for the figure's left and right side. This shows one of the two sets.
    void showSide(bool mirrored);

private:
    void prepare();
    void dress(engine::Node* part, const std::string& pictures);

    std::string _ownLayout;
    FaceType _face = FaceType::Wait;
    CMCharaBlink* _blink = nullptr;
    std::vector<engine::RefPtr<engine::Node>> _leftParts, _rightParts;
};
