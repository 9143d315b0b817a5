#pragma once
#include "Module/UI/ButtonWickAdapter.h"
#include "engine/scene/Layout.h"

// A part of a screen that is drawn in a layout file (a "csb"), with the file's animations and buttons.
class BaseCsb : public engine::Node, public ButtonWickAdapter {
public:
    using Ended = std::function<void()>;

    // `root`: the nodes, if another layout has them already. Then only the animations come from `file`.
    explicit BaseCsb(std::string file, engine::Node* root = nullptr);
    bool init() override;

    engine::Node* getCsb() const override { return _csb; }  // never null after init()
    void setCsb(engine::Node* root) { _csb = root; }
    void changeLayout(std::string file);  // replaces all nodes
    const std::string& getCsbName() const { return _file; }
    virtual engine::Size getSize() const { return _csb->size(); }

    // Also shows the part. `ended` is called after the last frame; in a loop, after each round.
    virtual void playAnimation(const std::string& name, bool loop = false, Ended ended = {});
    void playAnimation(const std::string& name, Ended ended);
    void loopAnimation(const std::string& name) { playAnimation(name, /*loop=*/true); }
    // Plays the animation, calls `gone`, and then removes the part.
    void leave(const std::string& animation, Ended gone = {});
    void gotoFrameAndPlay(int first, int last, Ended ended = {});
    void gotoFrameAndPause(int frame);
    void gotoStartFrameAndPause(const std::string& name);
    void gotoEndFrameAndPause(const std::string& name);
    void stopAnimation();
    bool isPlayingAnimation() const;
    engine::Timeline* getActionTimeline();

    // `frames`: sixtieths of a second, whatever the speed of the animation.
    void fireAfterFrameCount(int frames, std::function<void()> function);
    void clearAllSpecificFrameEvents();  // cancels all calls that fireAfterFrameCount() has planned

private:
    std::string _file;
    engine::RefPtr<engine::Node> _csb;
    int _lastFrameEvent = 0;  // gives each call of fireAfterFrameCount() a timer of its own
};

// A Part that controls `drawn`, a node in the layout of `owner`.
template <class Part, class... Args> Part* addPart(engine::Node* owner, engine::Node* drawn, Args&&... args) {
    auto* part = engine::make<Part>(std::forward<Args>(args)..., drawn);
    owner->addChild(part);
    return part;
}
