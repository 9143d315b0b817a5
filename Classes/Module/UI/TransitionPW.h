#pragma once
#include "engine/scene/Scene.h"
#include <string>

class SimpleCsb;

// The transition between two scenes: an animated curtain, the "cut-in", covers the old scene, and then uncovers the new
// one. In between, the screen stays covered for `holdTime` seconds.
class TransitionPW : public engine::TransitionScene {
public:
    enum class Type { Cut = 0, Black = 1, White = 2, Snerk = 3, Question = 4 };

    TransitionPW(Type type, engine::Scene* incoming, bool withSound = false, float holdTime = 0);
    void onEnter() override;

    void setInAnimation(const std::string& name) { _in = name; }    // covers the old scene; "": none
    void setOutAnimation(const std::string& name) { _out = name; }  // uncovers the new scene; "": none

    static const char* layoutOf(Type type);  // the layout file of this type of transition

private:
    void cover();        // covers the old scene
    void stayCovered();  // waits, and then uncovers the new scene
    void uncoverWhenPicturesAreReady();
    void uncover();  // uncovers the new scene

    Type _type;
    bool _withSound;
    float _holdTime;
    std::string _in = "in", _out = "out";
    SimpleCsb* _cutIn = nullptr;
};
