#pragma once
#include "engine/scene/Scene.h"
#include <string>

class SimpleCsb;

// The change from one scene to the next. An animated picture, the "cut-in", covers the old scene, stays for `holdTime`
// seconds, and then uncovers the new scene.
class TransitionPW : public engine::TransitionScene {
public:
    enum class Type { Cut = 0, Black = 1, White = 2, Snerk = 3, Question = 4 };

    TransitionPW(Type type, engine::Scene* incoming, bool withSound = false, float holdTime = 0);
    void onEnter() override;

    void setInAnimation(const std::string& name) { _in = name; }  // covers the old scene
    // Uncovers the new scene. Without an animation (""), it appears at once.
    void setOutAnimation(const std::string& name) { _out = name; }

    static const char* layoutOf(Type type);  // the file with this type's animations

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
