#include "engine/base/Worker.h"
#include "engine/base/Frame.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <openssl/crypto.h>
#include <thread>

namespace engine {

namespace {

class Worker {
public:
    // Jobs use OpenSSL, which must outlive the thread: initialised first, it is freed last when the process exits.
    Worker() { OPENSSL_init_crypto(0, nullptr); }

    void add(std::function<void()> work) {
        std::lock_guard lock(_mutex);
        _jobs.push_back({std::move(work), {}});
        _added.notify_one();
    }

private:
    struct Job {
        std::function<void()> work;
        OutstandingWork outstanding;  // tests and scripts wait until the job is destroyed
    };

    void run(const std::stop_token& stop) {
        std::unique_lock lock(_mutex);
        while (_added.wait(lock, stop, [this] { return !_jobs.empty(); }) && !stop.stop_requested()) {
            Job job = std::move(_jobs.front());
            _jobs.pop_front();
            lock.unlock();
            job.work();
            lock.lock();
        }
    }

    std::mutex _mutex;
    std::condition_variable_any _added;
    std::deque<Job> _jobs;
    std::jthread _thread{[this](const std::stop_token& stop) { run(stop); }};
};

}  // namespace

void runInBackground(std::function<void()> work) {
    static Worker worker;
    worker.add(std::move(work));
}

}  // namespace engine
