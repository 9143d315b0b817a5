#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Covers the title while the resource packs are downloaded. While a film plays in front of it, the device's own
// progress indicator is used instead, if there is one.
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
