#include "Service/Server/CloudStorage.h"
#include "Native/AWSNativeBridge.h"
#include "Utils/OnlyOnce.h"
#include "engine/base/Frame.h"
#include <deque>
#include <regex>

using namespace NativeExt;

namespace {

// `time` is only set when the request has asked for it.
struct PhoneAnswer {
    bool succeeded = false;
    std::int64_t time = 0;
};
using OnAnswer = std::function<void(PhoneAnswer)>;

struct Request {
    std::function<void(OnAnswer)> send;
    OnAnswer done;
};
std::deque<Request> waiting;
bool isBusy = false;

// Sends the next waiting request to the cloud storage. The phone can only carry out one at a time, so each has to wait
// for the end of the one before.
void sendNext() {
    if (isBusy || waiting.empty()) return;
    isBusy = true;
    const Request request = waiting.front();
    waiting.pop_front();
    // Called by the answer or, if none comes in time, by the time limit.
    const OnAnswer end = onlyOnce<OnAnswer>([done = request.done](PhoneAnswer answer) {
        isBusy = false;
        done(answer);
        sendNext();
    });
    constexpr double timeLimit = 60;  // seconds
    engine::postAfter(timeLimit, [end] { end({.succeeded = false}); });
    request.send(end);
}

void enqueue(Request request) {
    waiting.push_back(std::move(request));
    sendNext();
}

}  // namespace

bool CloudStorage::isFileName(const std::string& name) {
    static const std::regex safe("[A-Za-z0-9_-]{1,64}");
    return std::regex_match(name, safe);
}

// Reports the failure in a later frame: callers do not expect an answer before their call has returned.
static void failLater(const OnAnswer& onAnswer) {
    engine::post([onAnswer] { onAnswer({.succeeded = false}); });
}

static void sendFile(const std::string& localFile, const std::string& folder, const std::string& name,
                     const engine::Bytes& content, const OnAnswer& onAnswer) {
    const bool canUpload = CloudStorage::isFileName(name) && !content.empty();
    const bool isWritten = canUpload && engine::writeFile(localFile, content);
    if (!isWritten) return failLater(onAnswer);
    AWSNativeBridge::setAwsCallBack([onAnswer](int error) { onAnswer({.succeeded = error == 0}); });
    AWSNativeBridge::uploadToS3(folder, name + ".db", localFile);
}

static void askForUploadTime(const std::string& folder, const std::string& name, const OnAnswer& onAnswer) {
    if (!CloudStorage::isFileName(name)) return failLater(onAnswer);
    AWSNativeBridge::setAwsValidateCallBack(
        [onAnswer](bool found, std::int64_t time) { onAnswer({.succeeded = found, .time = time}); });
    AWSNativeBridge::validateS3(folder, name + ".db");
}

void CloudStorage::upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
                          std::function<void(bool)> done) {
    // The phone can only upload files. One local file is enough for all uploads, as only one runs at a time.
    const std::string localFile = engine::writablePath() + "upload.db";
    Request request;
    request.send = [=](const OnAnswer& onAnswer) { sendFile(localFile, folder, name, content, onAnswer); };
    request.done = [=](PhoneAnswer answer) {
        engine::removeFile(localFile);
        done(answer.succeeded);
    };
    enqueue(std::move(request));
}

void CloudStorage::requestUploadTime(const std::string& folder, const std::string& name,
                                     std::function<void(std::int64_t)> done) {
    Request request;
    request.send = [=](const OnAnswer& onAnswer) { askForUploadTime(folder, name, onAnswer); };
    request.done = [done](PhoneAnswer answer) { done(answer.succeeded ? answer.time : 0); };
    enqueue(std::move(request));
}
