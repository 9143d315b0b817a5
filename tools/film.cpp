#include "engine/engine.h"
#include "engine/media/FilmWriter.h"
#include <cstdio>

using namespace engine;

// Each layout is one shot, as long as its animation "play". Its animation "loop" repeats meanwhile, such as clouds.
int main(int count, char** arguments) {
    if (count < 3) {
        std::puts("Usage: film OUT.mp4 SHOT.csb...");
        return 1;
    }
    setAssetPath(ASSETS);
    setSearchPaths({"", "csb"});
    constexpr int picturesPerSecond = 20, framesPerPicture = 60 / picturesPerSecond;
    FilmWriter film(arguments[1], viewSize(), picturesPerSecond);
    RefPtr<RenderTarget> picture = make<RenderTarget>(viewSize());
    for (int i = 2; i < count; ++i) {
        RefPtr<Node> shot = loadLayout(arguments[i]);
        if (!shot) return 1;
        RefPtr<Timeline> play = loadTimeline(arguments[i]), loop = loadTimeline(arguments[i]);
        const auto playFrames = play->frameRange("play"), loopFrames = loop->frameRange("loop");
        if (!playFrames || !loopFrames) {
            std::fprintf(stderr, "%s lacks \"play\" or \"loop\"\n", arguments[i]);
            return 1;
        }
        shot->run(play);
        shot->run(loop);
        const int playLength = playFrames->last - playFrames->first, loopLength = loopFrames->last - loopFrames->first;
        for (int frame = 0; frame < playLength; frame += framesPerPicture) {
            play->jumpToFrame(playFrames->first + frame);
            loop->jumpToFrame(loopFrames->first + frame % loopLength);
            picture->clear({0, 0, 0});
            picture->draw(shot);
            film.addPicture(picture->pixels());
        }
        drainReleasePool();
    }
    return film.finish() ? 0 : 1;
}
