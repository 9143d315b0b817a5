#pragma once
#include "Module/UI/ButtonWickAdapter.h"
#include "engine/scene/Layout.h"

// A part of a screen that is drawn in a layout file (a "csb"). Loads the nodes of the file, or uses nodes that another
// layout contains already (`root`). Plays the file's animations by name, and owns the part's buttons.
class BaseCsb : public engine::Node, public ButtonWickAdapter {
public:
    using Ended = std::function<void()>;

    // `root`: the nodes of this part, if they exist already as a part of another layout. Then only the animations are
    // loaded from `file`.
    explicit BaseCsb(std::string file, engine::Node* root = nullptr);
    bool init() override;

    engine::Node* getCsb() const override { return _csb; }  // returns the layout's root; never null after init()
    void setCsb(engine::Node* root) { _csb = root; }        // sets the node that counts as the root of the layout
    void changeLayout(std::string file);                    // replaces all nodes by the nodes of another layout file
    const std::string& getCsbName() const { return _file; }
    virtual engine::Size getSize() const { return _csb->size(); }

    // Makes the part visible, and plays the animation with this name. Calls `ended` after the last frame; in a loop,
    // after each round.
    virtual void playAnimation(const std::string& name, bool loop = false, Ended ended = {});
    void playAnimation(const std::string& name, Ended ended);  // plays the animation once
    void loopAnimation(const std::string& name) { playAnimation(name, /*loop=*/true); }
    // Calls `gone` when the animation has ended, just before the part is removed.
    void leave(const std::string& animation, Ended gone = {});  // plays the animation, and removes the part
    void gotoFrameAndPlay(int first, int last, Ended ended = {});
    void gotoFrameAndPause(int frame);                     // stops the animation, and shows this frame
    void gotoStartFrameAndPause(const std::string& name);  // shows this animation's first frame, and stops there
    void gotoEndFrameAndPause(const std::string& name);    // shows this animation's last frame, and stops there
    void stopAnimation();
    bool isPlayingAnimation() const;
    // Call this to pause the animations, or to change their speed.
    engine::Timeline* getActionTimeline();  // returns the object that plays the animations

    // Calls `function` once, after `frames` sixtieths of a second, whatever the speed of the animation.
    void fireAfterFrameCount(int frames, std::function<void()> function);
    void clearAllSpecificFrameEvents();  // cancels all calls of fireAfterFrameCount()

private:
    std::string _file;
    engine::RefPtr<engine::Node> _csb;
    int _lastFrameEvent = 0;  // counts the calls of fireAfterFrameCount(), so that each has a timer of its own
};

// Creates a Part that controls `drawn`, a node in the layout of `owner`, and adds the Part to `owner`.
template <class Part, class... Args> Part* addPart(engine::Node* owner, engine::Node* drawn, Args&&... args) {
    auto* part = engine::make<Part>(std::forward<Args>(args)..., drawn);
    owner->addChild(part);
    return part;
}
