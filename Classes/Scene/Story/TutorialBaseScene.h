#pragma once
#include "Csb/Tutorial/CSTutorial.h"
#include "Csb/Tutorial/CSTutorialHand.h"
#include "GameEvents.h"
#include "Service/Story/TutorialService.h"
#include "engine/base/Value.h"
#include "engine/draw/View.h"

// The event banner would lead out of the tutorial. By the camera, the player could earn tickets, whose number the
// tutorial later overwrites.
inline void removeExits(engine::Node* screen) {
    for (const char* path : {"//node_eve_gacha_banner", "//node_btn_camera"})
        if (engine::Node* node = engine::find(screen, path)) node->removeFromParent();
}

// The tutorial's variant of a screen. In each phase, a guide first says some lines. Then TutorialService sends the
// phase's GameEvent, and a hand points at the only thing that the player can tap.
template <class Screen> class TutorialBaseScene : public Screen {
public:
    using Screen::Screen;

    void onEnterTransitionDidFinish() override {
        Screen::onEnterTransitionDidFinish();
        this->listen(GameEvent::tutorialShowPopup, [this](bool isAlternative) { showTutorialPopup(isAlternative); });
        listenToPhaseEvents();
        engine::dispatchEvent(GameEvent::tutorialShowPopup, false);
    }

protected:
    virtual void listenToPhaseEvents() {}

    TutorialService* tutorial() const { return _tutorial; }

    bool canShowExtraLoginBonus() const override { return false; }  // a bonus would interrupt the guide

    virtual void onGuideFinished() { _tutorial->dispatchEvent(); }

    // The guide's lines of the current phase. `isAlternative`: their second version, if they have one.
    virtual void showTutorialPopup(bool isAlternative) {
        auto* popup = engine::make<CSTutorial>(_tutorial->getCurrChunk(), isAlternative);
        popup->onFinish = [this] { onGuideFinished(); };
        this->addChild(popup, engine::topmost);
        popup->show();
    }

    // Also hides the mark for news, which the player cannot look at now.
    void lockMenu() {
        ButtonWick* menu = this->getMenu()->getButtonWick("//btn_menu");
        menu->lock();
        engine::need(menu->getButton(), "exclamation")->setVisible(false);
    }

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
    // Only the fingertip covers the target, so that the player can still read it.
    CSTutorialHand* pointAt(engine::Node* target) { return pointAt(target, target->parent()); }
    CSTutorialHand* pointAt(engine::Node* target, engine::Node* layer) {
        constexpr float fingertip = 16, handHeight = 200;
        const engine::Vec2 place = target->toWorld({});
        const engine::Size screen = engine::viewSize(), size = target->size();
        const bool isLow = place.y < handHeight;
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
