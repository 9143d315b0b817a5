#pragma once
#include "Module/UI/ButtonWickAdapter.h"
#include "engine/scene/Layout.h"

// A part of a screen that is drawn in a layout file (a "csb"). Loads the nodes of the file, or uses nodes that another
// layout contains already (`root`). Plays the file's animations by name, and owns the part's buttons.
class BaseCsb : public engine::Node, public ButtonWickAdapter {
public:
    using Ended = std::function<void()>;

    explicit BaseCsb(std::string file, engine::Node* root = nullptr);
    bool init() override;

    engine::Node* getCsb() const override { return _csb; }  // returns the layout's root; never null after init()
    void setCsb(engine::Node* root) { _csb = root; }
    void changeCsb(std::string file);  // replaces all nodes by the nodes of another layout file
    const std::string& getCsbName() const { return _file; }
    virtual engine::Size getSize() const { return _csb->size(); }

    // Makes the part visible, and plays the animation with this name. Calls `ended` after the last frame; in a loop,
    // after each round.
    virtual void playAnimation(const std::string& name, bool loop = false, Ended ended = {});
    void playAnimation(const std::string& name, Ended ended);  // plays the animation once
    void loopAnimation(const std::string& name) { playAnimation(name, /*loop=*/true); }
    // Plays the animation with which the part disappears. Then calls `gone`, and removes the part.
    void leave(const std::string& animation, Ended gone = {});
    void gotoFrameAndPlay(int first, int last, Ended ended = {});  // plays the frames from `first` to `last`
    void gotoFrameAndPause(int frame);                             // stops the animation, and shows this frame
    void gotoStartFrameAndPause(const std::string& name);          // stops the animation, and shows its first frame
    void gotoEndFrameAndPause(const std::string& name);            // stops the animation, and shows its last frame
    void stopAnimation();
    bool isPlayingAnimation() const;
    // Returns the object that plays the animations, to pause them or change their speed.
    engine::Timeline* getActionTimeline();

    // Calls `function` after so many sixtieths of a second, whatever the speed of the animation.
    void fireAfterFrameCount(int frames, std::function<void()> function);
    void clearAllSpecificFrameEvents();  // cancels all calls of fireAfterFrameCount()

private:
    std::string _file;
    engine::RefPtr<engine::Node> _csb;
    int _lastFrameEvent = 0;  // the number of the latest call of fireAfterFrameCount()
};

// Creates a part for `drawn`, a node in the layout of `owner`, and adds the part to `owner`.
template <class Part, class... Args> Part* addPart(engine::Node* owner, engine::Node* drawn, Args&&... args) {
    auto* part = engine::make<Part>(std::forward<Args>(args)..., drawn);
    owner->addChild(part);
    return part;
}
