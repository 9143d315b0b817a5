#pragma once
#include "engine/scene/Scene.h"
#include <string>

class SimpleCsb;

// An animated picture, the "cut-in", covers the old scene, stays for `holdTime` seconds, and uncovers the new one.
class TransitionPW : public engine::TransitionScene {
public:
    enum class Type { Cut = 0, Black = 1, White = 2, Snerk = 3, Question = 4 };

    TransitionPW(Type type, engine::Scene* incoming, bool withSound = false, float holdTime = 0);
    void onEnter() override;

    void setInAnimation(const std::string& name) { _in = name; }    // covers the old scene
    void setOutAnimation(const std::string& name) { _out = name; }  // uncovers the new one; "": at once

    static const char* layoutOf(Type type);

private:
    void cover();
    void waitAndUncover();
    void uncoverWhenPicturesAreReady();
    void uncover();

    Type _type;
    bool _withSound;
    float _holdTime;
    std::string _in = "in", _out = "out";
    SimpleCsb* _cutIn = nullptr;
};
