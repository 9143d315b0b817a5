#pragma once
#include "engine/scene/Scene.h"
#include <string>

class SimpleCsb;

// How one scene gives way to the next: a cut-in closes over the old one, the new one is switched in beneath it, and the
// cut-in opens again. Its layout's animations alone set the pace.
class TransitionPW : public engine::TransitionScene {
public:
    enum class Type { Cut = 0, Black = 1, White = 2, Snerk = 3, Question = 4 };

    TransitionPW(Type type, engine::Scene* incoming, bool withSound = false);
    void onEnter() override;

    // Only the closing half leaves the screen covered; only the opening half begins with a covered screen.
    void setInAnimation(const std::string& name) { _in = name; }
    void setOutAnimation(const std::string& name) { _out = name; }

    static const char* layoutOf(Type type);

private:
    void close();
    void open();
    void switchScenes();

    Type _type;
    bool _withSound;
    std::string _in = "in", _out = "out";
    SimpleCsb* _cutIn = nullptr;
};
