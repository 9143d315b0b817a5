#include "Service/Server/CloudStorage.h"
#include "Native/AWSNativeBridge.h"
#include "engine/base/Frame.h"
#include <deque>
#include <regex>

using namespace NativeExt;

namespace {

using Answer = std::function<void(std::int64_t)>;
struct Request {
    std::function<void(Answer)> send;
    Answer done;
};
std::deque<Request> waiting;
bool isBusy = false;
unsigned answeredCount = 0;

// Sends the next request, and the others one after the other.
void sendNext() {
    if (isBusy || waiting.empty()) return;
    isBusy = true;
    const Request request = waiting.front();
    waiting.pop_front();
    // Called when the phone answers, and also when the time limit is over. Only the first call ends the request: after
    // it, the number of answered requests is no longer the same as at the start.
    auto answer = [countAtStart = answeredCount, done = request.done](std::int64_t result) {
        const bool hasEnded = answeredCount != countAtStart;
        if (hasEnded) return;
        ++answeredCount;
        isBusy = false;
        done(result);
        sendNext();
    };
    constexpr double timeLimit = 60;  // seconds
    constexpr std::int64_t failed = 0;
    engine::postAfter(timeLimit, [answer] { answer(failed); });
    request.send(answer);
}

void add(Request request) {
    waiting.push_back(std::move(request));
    sendNext();
}

}  // namespace

bool CloudStorage::isFileName(const std::string& name) {
    static const std::regex safe("[A-Za-z0-9_-]{1,64}");
    return std::regex_match(name, safe);
}

// Uploads `content` as a file, when all earlier requests have ended. `done` gets false if this has failed, also when
// the name is no plain file name.
void CloudStorage::upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
                          std::function<void(bool)> done) {
    const std::string copy = engine::writablePath() + "upload.db";  // the phone can only upload files
    auto send = [=](Answer answer) {
        AWSNativeBridge::setAwsCallBack([answer](int error) { answer(error == 0); });
        const bool canUpload = isFileName(name) && !content.empty();
        const bool isCopied = canUpload && engine::writeFile(copy, content);
        if (isCopied)
            AWSNativeBridge::uploadToS3(folder, name + ".db", copy);
        else
            engine::post([answer] { answer(false); });
    };
    auto ended = [=](std::int64_t succeeded) {
        engine::removeFile(copy);
        done(succeeded != 0);
    };
    add({send, ended});
}

// Asks for the time at which a file was uploaded. `done` gets 0 if the cloud storage does not have the file, or does
// not answer.
void CloudStorage::askWhenStored(const std::string& folder, const std::string& name,
                                 std::function<void(std::int64_t)> done) {
    auto send = [=](Answer answer) {
        AWSNativeBridge::setAwsValidateCallBack([answer](bool found, std::int64_t time) { answer(found ? time : 0); });
        if (isFileName(name))
            AWSNativeBridge::validateS3(folder, name + ".db");
        else
            engine::post([answer] { answer(0); });
    };
    add({send, std::move(done)});
}
