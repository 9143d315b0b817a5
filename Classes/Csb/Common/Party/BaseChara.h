#pragma once
#include "Csb/Common/Party/CMCharaBlink.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"

namespace engine {
class Sprite;
}

// The small figure of a character, as used on boards, in rooms and in popups. It wears clothes and shows a facial
// expression. Some clothes replace the figure's layout by their own.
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
    void changeClothes(int clothesId);  // dresses the figure; an unknown id changes nothing

    void setFace(FaceType face, bool loop = true, Ended ended = {});  // plays the animation for this expression
    FaceType getFace() const { return _face; }
    void setShy(bool shy);  // true makes the figure blush, and false stops it
    void hideShadow();
    void adjustInEffect(float scale = 0.6f);  // scales the figure, and puts its middle at the parent's origin

    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    engine::Size getSize() const override { return getCollision()->size(); }

protected:
    // Call this when the figure has been mirrored or turned back. Some pieces of the clothes exist twice, once for each
    // direction, and only one of them may be visible.
    void setClothesMirrored(bool isMirrored);

private:
    void replaceLayout(const std::string& layoutFile);
    void prepareLoadedLayout();  // adds the blinking eyes; called for each layout that the figure loads
    // Stores the pieces of the clothes that exist twice, once for each direction.
    void findPairedPieces(const std::vector<engine::Sprite*>& pieces);

    std::string _ownLayout;
    FaceType _face = FaceType::Wait;
    CMCharaBlink* _blinkingEyes = nullptr;
    // The pieces of the clothes that are visible only while the figure is mirrored, and those that are visible only
    // while the figure is not mirrored.
    std::vector<engine::RefPtr<engine::Node>> _mirroredPieces, _usualPieces;
};
