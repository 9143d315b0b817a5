#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the board while the party changes its place: first it closes, runs `covered`, opens again, runs `ended`, and
// is gone.
class CSCutin : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
    virtual void play(std::function<void()> covered, std::function<void()> ended = {});
};

// The whale breathes the party in and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    void play(std::function<void()> covered, std::function<void()> ended = {}) override;
};

// The raccoon runs ahead through the tunnel.
class CSCutinTandy : public CSCutin {
public:
    CSCutinTandy() : CSCutin("cut_tandy.csb") {}
    void play(std::function<void()> covered, std::function<void()> ended = {}) override;
};
