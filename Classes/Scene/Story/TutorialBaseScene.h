#pragma once
#include "Csb/Tutorial/CSTutorial.h"
#include "Csb/Tutorial/CSTutorialHand.h"
#include "GameEvents.h"
#include "Service/Story/TutorialService.h"
#include "engine/base/Value.h"
#include "engine/draw/View.h"

// Removes the ways out of the tutorial: the event banner, and the camera, since the guide's tickets would overwrite
// those for sharing a photo.
inline void removeExits(engine::Node* screen) {
    for (const char* way : {"//node_eve_gacha_banner", "//node_btn_camera"})
        if (engine::Node* node = engine::find(screen, way)) node->removeFromParent();
}

// Turns a screen of the game into its tutorial variant. First the guide says the current phase's lines; then the
// service dispatches an event, on which a hand points at the one thing that can be tapped.
template <class Screen> class TutorialBaseScene : public Screen {
public:
    using Screen::Screen;

    void onEnterTransitionDidFinish() override {
        Screen::onEnterTransitionDidFinish();
        this->listen(GameEvent::tutorialShowPopup, [this](bool isAlternative) { showTutorialPopup(isAlternative); });
        listenToSteps();
        engine::dispatchEvent(GameEvent::tutorialShowPopup, false);
    }

protected:
    // Override to listen to the events of the phases that this screen teaches.
    virtual void listenToSteps() {}

    TutorialService* tutorial() const { return _tutorial; }

    bool canShowExtraLoginBonus() const override { return false; }  // it would cut the guide short

    virtual void onGuideFinish() { _tutorial->dispatchEvent(); }

    virtual void showTutorialPopup(bool isAlternative) {
        auto* popup = engine::make<CSTutorial>(_tutorial->getCurrChunk(), isAlternative);
        popup->onFinish = [this] { onGuideFinish(); };
        this->addChild(popup, engine::topmost);
        popup->show();
    }

    // The menu stays shut, whatever is new in it.
    void lockMenu() {
        ButtonWick* menu = this->getMenu()->getButtonWick("//btn_menu");
        menu->lock();
        engine::need(menu->getButton(), "exclamation")->setVisible(false);
    }

    // Replaces the previous hand with one on the middle of `target`, in front of everything in `layer`.
    CSTutorialHand* showHand(engine::Node* target, engine::Node* layer) {
        const engine::Size size = target->size();
        return showHand(target, layer, {size.width / 2, size.height / 2});
    }
    CSTutorialHand* showHand(engine::Node* target, engine::Node* layer, engine::Vec2 finger) {
        removeHand();
        _hand = engine::make<CSTutorialHand>();
        _hand->setPosition(layer->fromWorld(target->toWorld(finger)));
        layer->addChild(_hand, engine::topmost);
        return _hand;
    }
    // Shows a hand that keeps tapping `target`. It points from below, or from above near the foot of the screen, and
    // only its fingertip covers the target, so that one can read what it is about.
    CSTutorialHand* pointAt(engine::Node* target) { return pointAt(target, target->parent()); }
    CSTutorialHand* pointAt(engine::Node* target, engine::Node* layer) {
        constexpr float fingertip = 16;
        const engine::Vec2 place = target->toWorld({});
        const engine::Size screen = engine::viewSize(), size = target->size();
        const bool isLow = place.y < screen.height / 3;
        const float inside = std::min(fingertip, size.height / 2);
        showHand(target, layer, {size.width / 2, isLow ? size.height - inside : inside});
        if (isLow)
            _hand->turnUpsideDown();
        else if (place.x > screen.width / 2)
            _hand->turnOver();
        _hand->playTapAnimation();
        return _hand;
    }
    void removeHand() {
        if (_hand) std::exchange(_hand, nullptr)->removeFromParent();
    }
    CSTutorialHand* hand() const { return _hand; }

private:
    engine::RefPtr<TutorialService> _tutorial = engine::make<TutorialService>();
    engine::RefPtr<CSTutorialHand> _hand;
};
