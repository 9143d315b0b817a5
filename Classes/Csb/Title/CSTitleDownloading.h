#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Covers the title while the resource packs are fetched. While a film runs in front of it, the device's own indicator
// shows how far that is, where there is one.
class CSTitleDownloading : public BaseCsb {
public:
    explicit CSTitleDownloading(bool isBehindFilm);
    ~CSTitleDownloading() override;
    bool init() override;
    void updateDownloadProgression(float percent);
    void finishUnzipping();

private:
    void showProgression(int percent);

    const bool _usesDevice;
    engine::LoadingBar* _bar = nullptr;
    engine::Text* _text = nullptr;
};
