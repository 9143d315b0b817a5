#include "Module/UI/BaseCsb.h"
#include "engine/base/Frame.h"

using namespace engine;

static constexpr int timelineTag = 1000;
static const std::string frameEvent = "SpecificFrameEvent";

BaseCsb::BaseCsb(std::string file, Node* root) : _file(std::move(file)), _csb(root) {}

bool BaseCsb::init() {
    setCascading(true);     // the layout fades with this part
    if (_csb) return true;  // the constructor got nodes of another layout
    _csb = loadLayout(_file);
    if (!_csb) _csb = make<Node>();  // loadLayout() has logged the error; an empty part keeps the screen working
    addChild(_csb);
    setSize(_csb->size());  // lists need the size to arrange their items
    return true;
}

void BaseCsb::changeLayout(std::string file) {
    if (_csb) _csb->removeFromParent();
    _csb = nullptr;
    _file = std::move(file);
    BaseCsb::init();
}

Timeline* BaseCsb::getActionTimeline() {
    if (auto* timeline = dynamic_cast<Timeline*>(_csb->actionByTag(timelineTag))) return timeline;
    Timeline* timeline = loadTimeline(_file);
    _csb->run(timeline, timelineTag);
    return timeline;
}

void BaseCsb::playAnimation(const std::string& name, bool loop, Ended ended) {
    setVisible(true);
    getActionTimeline()->play(name, loop, std::move(ended));
}

void BaseCsb::leave(const std::string& animation, Ended gone) {
    setIgnoringTouches(true);
    playAnimation(animation, [this, gone = std::move(gone)] {
        RefPtr<BaseCsb> alive = this;  // `gone` may remove the part
        if (gone) gone();
        removeFromParent();
    });
}

void BaseCsb::gotoFrameAndPlay(int first, int last, Ended ended) {
    getActionTimeline()->play(FrameRange{first, last}, /*loop=*/false, std::move(ended));
}

void BaseCsb::playAnimation(const std::string& name, Ended ended) {
    playAnimation(name, /*loop=*/false, std::move(ended));
}

void BaseCsb::gotoFrameAndPause(int frame) { getActionTimeline()->jumpToFrame(frame); }
void BaseCsb::gotoStartFrameAndPause(const std::string& name) { getActionTimeline()->jumpToFirstFrame(name); }
void BaseCsb::gotoEndFrameAndPause(const std::string& name) { getActionTimeline()->jumpToLastFrame(name); }
void BaseCsb::stopAnimation() { _csb->stopActionByTag(timelineTag); }

bool BaseCsb::isPlayingAnimation() const {
    auto* timeline = dynamic_cast<Timeline*>(_csb->actionByTag(timelineTag));
    return timeline && timeline->isPlaying();
}

void BaseCsb::fireAfterFrameCount(int frames, std::function<void()> function) {
    const float seconds = static_cast<float>(frames) / 60;
    ++_lastFrameEvent;
    scheduleOnce(this, frameEvent + std::to_string(_lastFrameEvent), seconds, std::move(function));
}

void BaseCsb::clearAllSpecificFrameEvents() {
    for (int event = 1; event <= _lastFrameEvent; ++event) unschedule(this, frameEvent + std::to_string(event));
    _lastFrameEvent = 0;
}
