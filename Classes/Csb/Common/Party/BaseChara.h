#pragma once
#include "Csb/Common/Party/CMCharaBlink.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"

namespace engine {
class Sprite;
}

// The small figure of a character, as used on boards, in rooms and in popups. Some clothes replace the figure's layout
// by their own.
class BaseChara : public BaseCsb {
public:
    enum class FaceType {
        Wait,
        Walk,
        Stroke,  // smiles, as when the player strokes a visitor
        Expel    // looks surprised, as when the player sends a visitor away
    };

    explicit BaseChara(std::string layout) : BaseCsb(std::move(layout)), _ownLayout(getCsbName()) {}
    bool init() override;
    void changeClothes(int clothesId);  // an unknown id changes nothing

    void setFace(FaceType face, bool loop = true, Ended ended = {});
    FaceType getFace() const { return _face; }
    void setShy(bool shy);
    void hideShadow();
    void adjustInEffect(float scale = 0.6f);  // puts the figure's middle at the parent's origin

    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    engine::Size getSize() const override { return getCollision()->size(); }

protected:
    // Call this when the figure has been mirrored or turned back. Some pieces of the clothes exist twice, once for each
    // direction, and only one of them may be visible.
    void setClothesMirrored(bool isMirrored);

private:
    void replaceLayout(const std::string& layoutFile);
    void prepareLoadedLayout();
    void findPairedPieces(const std::vector<engine::Sprite*>& pieces);

    std::string _ownLayout;
    FaceType _face = FaceType::Wait;
    CMCharaBlink* _blinkingEyes = nullptr;
    std::vector<engine::RefPtr<engine::Node>> _mirroredPieces, _usualPieces;
};
