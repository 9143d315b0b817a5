#pragma once
#include "Module/UI/ButtonWickAdapter.h"
#include "engine/scene/Layout.h"

// A part of a screen that is drawn in a layout file. It loads its own tree, or takes over a node that another layout
// already built from that file; it plays the file's animations by name, and keeps the part's buttons.
class BaseCsb : public engine::Node, public ButtonWickAdapter<int> {
public:
    using Ended = std::function<void()>;

    explicit BaseCsb(std::string file, engine::Node* root = nullptr);
    bool init() override;

    engine::Node* getCsb() const { return _csb; }  // the root of the layout; never null after init()
    void setCsb(engine::Node* root) { _csb = root; }
    void changeCsb(std::string file);  // draws another layout instead
    const std::string& getCsbName() const { return _file; }
    engine::Size getSize() const { return _csb->size(); }

    // Shows the part and plays one of its animations; `ended` comes after the last frame, each round when it loops.
    virtual void playAnimation(const std::string& name, bool loop = false, Ended ended = {});
    // Plays its way out, deaf to touches, and then leaves its parent; `gone` comes just before that.
    void leave(const std::string& animation, Ended gone = {});
    void gotoFrameAndPlay(int first, int last, bool loop = false, Ended ended = {});
    void gotoFrameAndPause(int frame);
    void gotoStartFrameAndPause(const std::string& name);
    void gotoEndFrameAndPause(const std::string& name);
    void stopAnimation();
    bool isPlayingAnimation() const;
    engine::Timeline* getActionTimeline();  // made with the first animation; also to pause it, or to change its speed

    // After so many sixtieths of a second; all that wait can be dropped together.
    void fireAfterFrameCount(int frames, std::function<void()> function);
    void clearAllSpecificFrameEvents();

private:
    std::string _file;
    engine::RefPtr<engine::Node> _csb;
    int _lastFrameEvent = 0;
};

// Makes a part out of a node that its owner's layout already holds; the owner keeps it.
template <class Part, class... Args> Part* addPart(engine::Node* owner, engine::Node* drawn, Args&&... args) {
    auto* part = engine::make<Part>(std::forward<Args>(args)..., drawn);
    owner->addChild(part);
    return part;
}
