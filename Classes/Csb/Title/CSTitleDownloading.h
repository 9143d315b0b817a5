#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// During the opening film, which would hide this screen, the Java side shows the progress.
class CSTitleDownloading : public BaseCsb {
public:
    CSTitleDownloading();
    ~CSTitleDownloading() override;
    bool init() override;
    void setFilmPlaying(bool isFilmPlaying);
    void updateDownloadProgression(float percent);
    void finishUnzipping();

private:
    void showProgression(int percent);

    bool _isFilmPlaying = false;
    engine::LoadingBar* _bar = nullptr;
    engine::Text* _text = nullptr;
};
