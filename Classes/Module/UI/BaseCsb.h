#pragma once
#include "Module/UI/ButtonWickAdapter.h"
#include "engine/scene/Layout.h"

// A part of a screen, backed by a layout file. It either loads the file's node tree or wraps a node that another layout
// has already built from that file. It plays the file's animations by name and owns the part's buttons.
class BaseCsb : public engine::Node, public ButtonWickAdapter {
public:
    using Ended = std::function<void()>;

    explicit BaseCsb(std::string file, engine::Node* root = nullptr);
    bool init() override;

    engine::Node* getCsb() const override { return _csb; }  // never null after init()
    void setCsb(engine::Node* root) { _csb = root; }
    void changeCsb(std::string file);  // replaces the tree with that of another layout
    const std::string& getCsbName() const { return _file; }
    virtual engine::Size getSize() const { return _csb->size(); }

    // Makes the part visible and plays an animation. `ended` is called after the last frame; in a loop, on every round.
    virtual void playAnimation(const std::string& name, bool loop = false, Ended ended = {});
    // Plays `animation` while ignoring touches, then calls `gone` and removes the part from its parent.
    void leave(const std::string& animation, Ended gone = {});
    void gotoFrameAndPlay(int first, int last, Ended ended = {});
    void playAnimation(const std::string& name, Ended ended);  // plays it only once
    void loopAnimation(const std::string& name) { playAnimation(name, /*loop=*/true); }
    void gotoFrameAndPause(int frame);
    void gotoStartFrameAndPause(const std::string& name);
    void gotoEndFrameAndPause(const std::string& name);
    void stopAnimation();
    bool isPlayingAnimation() const;
    engine::Timeline* getActionTimeline();  // created on first use; use it to pause or to change the speed

    // Calls `function` after `frames` sixtieths of a second, whatever the speed of the animation.
    // clearAllSpecificFrameEvents() cancels all pending calls.
    void fireAfterFrameCount(int frames, std::function<void()> function);
    void clearAllSpecificFrameEvents();

private:
    std::string _file;
    engine::RefPtr<engine::Node> _csb;
    int _lastFrameEvent = 0;  // the number of the latest call of fireAfterFrameCount()
};

// Wraps `drawn`, a node of the owner's layout, in a new Part and adds that as a child of `owner`.
template <class Part, class... Args> Part* addPart(engine::Node* owner, engine::Node* drawn, Args&&... args) {
    auto* part = engine::make<Part>(std::forward<Args>(args)..., drawn);
    owner->addChild(part);
    return part;
}
