#pragma once
#include "engine/scene/Scene.h"
#include <string>

class SimpleCsb;

// The transition between two scenes: an animated curtain, the cut-in, covers the old scene, and then uncovers the new
// one. Between these two animations of its layout, the screen stays covered for `holdTime` seconds.
class TransitionPW : public engine::TransitionScene {
public:
    enum class Type { Cut = 0, Black = 1, White = 2, Snerk = 3, Question = 4 };

    TransitionPW(Type type, engine::Scene* incoming, bool withSound = false, float holdTime = 0);
    void onEnter() override;

    // The animations that cover and uncover the screen. An empty name skips that half.
    void setInAnimation(const std::string& name) { _in = name; }
    void setOutAnimation(const std::string& name) { _out = name; }

    static const char* layoutOf(Type type);

private:
    void cover();
    void stayCovered();
    void uncoverWhenDecoded();
    void uncover();

    Type _type;
    bool _withSound;
    float _holdTime;
    std::string _in = "in", _out = "out";
    SimpleCsb* _cutIn = nullptr;
};
