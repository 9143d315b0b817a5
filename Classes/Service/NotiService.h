#pragma once
#include "engine/base/Ref.h"

// Which menu entries hold something new.
class NotiService : public engine::Ref {
public:
    void updateGiftNewStatus(bool) {}
    void updateCharaStoryNewStatus(bool, int) {}
};
