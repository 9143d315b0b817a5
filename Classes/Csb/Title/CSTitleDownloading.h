#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Covers the title while the resource packs are downloaded. While a film plays in front of it, the device's own
// progress indicator takes its place.
class CSTitleDownloading : public BaseCsb {
public:
    CSTitleDownloading();
    ~CSTitleDownloading() override;
    bool init() override;
    void setBehindFilm(bool isBehindFilm);
    void updateDownloadProgression(float percent);
    void finishUnzipping();

private:
    void showProgression(int percent);

    bool _isBehindFilm = false;
    engine::LoadingBar* _bar = nullptr;
    engine::Text* _text = nullptr;
};
