#pragma once
#include "Csb/Common/Party/CMCharaBlink.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"

namespace engine {
class Sprite;
}

// The small figure of a character, for boards, rooms and popups. Some clothes have a layout of their own.
class BaseChara : public BaseCsb {
public:
    enum class FaceType {
        Wait,
        Walk,
        Stroke,  // a smile
        Expel    // surprise, as when the player sends a visitor away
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
    // To be called when the figure has been mirrored or turned back: some pieces of the clothes exist once for each
    // direction.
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
