#pragma once
#include "Module/UI/BaseCsb.h"

// A figure's blinking eyes.
class CMCharaBlink : public BaseCsb {
public:
    CMCharaBlink(const std::string& figureLayout, engine::Node* eyes);
    static std::string eyeLayoutOf(const std::string& figureLayout) {
        return figureLayout.substr(0, figureLayout.rfind('.')) + "_eye" + ".csb";
    }
    void startBlink();
    void stopBlink();
    void update(float seconds) override;

private:
    float _secondsUntilBlink;
};
