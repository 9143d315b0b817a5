#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons that many screens share. Each has a small layout of its own, which it loads by itself or takes over from
// the screen that already holds it; the screen says what a tap does.
class CommonButton : public BaseCsb {
public:
    bool init() override;
    std::function<void()> onTap;
    void hide();  // deaf at once, it leaves; its owner may remove it

protected:
    CommonButton(std::string file, std::string button, engine::Node* drawn);
    virtual void tapped();

private:
    std::string _button;
};

class CSBtnReturn : public CommonButton {
public:
    explicit CSBtnReturn(engine::Node* drawn = nullptr) : CommonButton("btn_Return.csb", "btn_cancel", drawn) {}
};

class CSBtnNext : public CommonButton {
public:
    explicit CSBtnNext(engine::Node* drawn = nullptr) : CommonButton("btm_next.csb", "btn_next", drawn) {}
};

// Both leave with the first tap.
class CSBtnClose : public CommonButton {
public:
    explicit CSBtnClose(engine::Node* drawn = nullptr) : CommonButton("btn_close.csb", "btn_close", drawn) {}
    void show() { playAnimation("in"); }

protected:
    void tapped() override;
};

class CSBtnCancel : public CommonButton {
public:
    explicit CSBtnCancel(engine::Node* drawn = nullptr) : CommonButton("btn_cancel.csb", "btn_cancel", drawn) {}

protected:
    void tapped() override;
};

// Can be tapped once, until its owner unlocks it.
class CSBtnReceive : public CommonButton {
public:
    explicit CSBtnReceive(engine::Node* drawn = nullptr) : CommonButton("btn_MebuGet.csb", "btn_get", drawn) {}

protected:
    void tapped() override;
};

// The minus button: it is there only between show() and hide().
class CSBtnDecrease : public CommonButton {
public:
    explicit CSBtnDecrease(engine::Node* drawn = nullptr) : CommonButton("btn_decrease.csb", "btn_decrease", drawn) {}
    bool init() override;
    void show();
    void hide();
};

// The camera tells by a mark when sharing a picture is rewarded.
class CSBtnCamera : public CommonButton {
public:
    explicit CSBtnCamera(engine::Node* drawn = nullptr) : CommonButton("btn_camera.csb", "btn_camera", drawn) {}
    bool init() override;
    void update(float seconds) override;

private:
    engine::Node* _warning = nullptr;
};

// A button whose writing is a picture.
class CSBtn : public CommonButton {
public:
    CSBtn(std::string label, engine::Node* drawn) : CommonButton("btn.csb", "btn", drawn), _label(std::move(label)) {}
    bool init() override;
    void setBtnImage(const std::string& label);  // "": stays as it is

private:
    std::string _label;
};
