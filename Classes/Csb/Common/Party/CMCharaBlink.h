#pragma once
#include "Module/UI/BaseCsb.h"

// The eyes of a figure: they blink every few seconds.
class CMCharaBlink : public BaseCsb {
public:
    CMCharaBlink(const std::string& figure, engine::Node* eyes);
    static std::string eyesOf(const std::string& figure) {
        return figure.substr(0, figure.rfind('.')) + "_eye" + ".csb";
    }
    void startBlink();
    void stopBlink();
    void update(float seconds) override;

private:
    float _untilBlink;
};
