#include "engine/io/Http.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <array>
#include <atomic>
#include <ctime>
#include <curl/curl.h>
#include <deque>
#include <fstream>
#include <map>
#include <mutex>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/x509_vfy.h>
#include <sys/socket.h>
#include <thread>

namespace engine {

namespace {

constexpr std::size_t largestAnswer = 64u << 20;
constexpr int mostAtOnce = 8;  // downloads (isDownload), and as many other requests

// A request in flight. The network thread owns this struct; only the main thread changes the request's reference count.
struct Transfer {
    HttpRequest* request;
    HttpResponse response;
    Outstanding answer;
    std::ofstream file = {};
    CURL* handle = nullptr;
    curl_slist *headers = nullptr, *route = nullptr;
    char error[CURL_ERROR_SIZE] = "";

    ~Transfer() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
        curl_slist_free_all(route);
    }
};

using Transport = std::function<HttpResponse(const HttpRequest&)>;

struct Settings {
    long connectTimeout = 15;
    std::string authority;
    int localPort = 0;
};

// Keeps a piece of the body. Returns false when there is no room for it.
bool keep(Transfer& transfer, long status, const char* data, std::size_t size) {
    constexpr int partialContent = 206;
    const std::string& path = transfer.request->file;
    if (path.empty() || status / 100 != 2) {
        Bytes& body = transfer.response.body;
        if (body.size() + size > largestAnswer) return false;
        body.insert(body.end(), data, data + size);
        return true;
    }
    std::ofstream& file = transfer.file;
    if (!file.is_open())
        file.open(path, std::ios::binary | (status == partialContent ? std::ios::app : std::ios::trunc));
    if (file.write(data, static_cast<std::streamsize>(size)) && file.tellp() <= std::streamoff(largestAnswer))
        return true;
    file.close();
    removeFile(path);  // if the disk is full, this makes room for a save
    return false;
}

std::size_t receive(char* data, std::size_t, std::size_t size, void* transfer) {
    auto& receiving = *static_cast<Transfer*>(transfer);
    long status = 0;
    curl_easy_getinfo(receiving.handle, CURLINFO_RESPONSE_CODE, &status);
    return keep(receiving, status, data, size) ? size : 0;
}

// HTTP wants English names, but those of strftime() follow the locale.
std::string dateHeader() {
    constexpr const char* days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                      "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    std::time_t now = static_cast<std::time_t>(deviceTime());
    std::tm utc = *std::gmtime(&now);
    char header[64];
    std::snprintf(header, sizeof header, "Date: %s, %02d %s %d %02d:%02d:%02d GMT", days[utc.tm_wday], utc.tm_mday,
                  months[utc.tm_mon], utc.tm_year + 1900, utc.tm_hour, utc.tm_min, utc.tm_sec);
    return header;
}

// Hands the response to the main thread, which alone may call the callback and release the request.
void deliver(std::unique_ptr<Transfer> transfer) {
    transfer->file.close();
    post([request = transfer->request, response = std::move(transfer->response)] {
        notify(request->onAnswer, *request, response);
        request->release();
    });
}

// When a phone changes from Wi-Fi to mobile, kept-alive connections go dead without being closed. One that does not
// acknowledge the next request in time is closed, and curl repeats the request on another.
void giveUpWhenSilent(CURL* finished) {
    constexpr int patience = 8'000;  // milliseconds
    curl_socket_t kept = CURL_SOCKET_BAD;
    curl_easy_getinfo(finished, CURLINFO_ACTIVESOCKET, &kept);
    if (kept != CURL_SOCKET_BAD) setsockopt(kept, IPPROTO_TCP, TCP_USER_TIMEOUT, &patience, sizeof patience);
}

// With HTTP/2, curl ends only the request that has timed out, and sends the next one on the same dead connection.
void hangUpIfDead(CURL* stalled) {
    constexpr unsigned patience = 20'000;  // milliseconds
    curl_socket_t connection = CURL_SOCKET_BAD;
    tcp_info state = {};
    socklen_t size = sizeof state;
    curl_easy_getinfo(stalled, CURLINFO_ACTIVESOCKET, &connection);
    if (connection != CURL_SOCKET_BAD && getsockopt(connection, IPPROTO_TCP, TCP_INFO, &state, &size) == 0 &&
        state.tcpi_last_data_recv > patience)
        shutdown(connection, SHUT_RDWR);
}

bool isCertificateOutOfDate(CURL* finished) {
    long problem = X509_V_OK;
    curl_easy_getinfo(finished, CURLINFO_SSL_VERIFYRESULT, &problem);
    return problem == X509_V_ERR_CERT_NOT_YET_VALID || problem == X509_V_ERR_CERT_HAS_EXPIRED;
}

// Called before a request goes out. If curl has to repeat it, the other kept-alive connections are dead too.
int forgetKeptConnections(void* handle, char*, char*, int, int) {
    curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, 0L);
    return CURL_PREREQFUNC_OK;
}

CURLM* startCurl() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return curl_multi_init();
}

// The requests of one kind share their connections, and TLS sessions, which make new connections cheaper.
CURLSH* shareConnections() {
    CURLSH* share = curl_share_init();
    for (curl_lock_data shared : {CURL_LOCK_DATA_CONNECT, CURL_LOCK_DATA_SSL_SESSION})
        curl_share_setopt(share, CURLSHOPT_SHARE, shared);
    return share;
}

// The one thread that runs all transfers.
class Network {
public:
    void start() { _thread = std::thread(&Network::run, this); }

    void stop() {
        _stopping = true;
        curl_multi_wakeup(_transfers);
        _thread.join();
    }

    void add(std::unique_ptr<Transfer> transfer) {
        std::lock_guard lock(_mutex);
        _waiting.push_back(std::move(transfer));
        curl_multi_wakeup(_transfers);
    }

    template <class Change> void change(Change change) {
        std::lock_guard lock(_mutex);
        change(_settings);
    }

    void setTransport(Transport transport) {
        std::lock_guard lock(_answering);
        _transport = std::move(transport);
    }

private:
    void run() {
        constexpr int oneMinute = 60'000;
        while (!_stopping) {
            beginWaiting();
            int ignored;
            const auto before = _running;
            // Twice, since curl gives up a dead address of a host in one call and turns to the next one in another.
            for (int call = 0; call < 2; ++call) curl_multi_perform(_transfers, &ignored);
            while (CURLMsg* message = curl_multi_info_read(_transfers, &ignored))
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            if (_running == before) curl_multi_poll(_transfers, nullptr, 0, oneMinute, nullptr);
        }
    }

    void beginWaiting() {
        for (;;) {
            std::unique_lock lock(_mutex);
            auto next = std::ranges::find_if(_waiting, [this](auto& transfer) { return mayBegin(*transfer->request); });
            if (next == _waiting.end()) return;
            std::unique_ptr<Transfer> transfer = std::move(*next);
            _waiting.erase(next);
            Settings settings = _settings;
            lock.unlock();
            if (answer(*transfer))
                deliver(std::move(transfer));
            else
                begin(transfer.release(), settings);
        }
    }

    // The first download goes ahead alone. With HTTP/2 the others then use its connection: a start asks for all packs
    // at once, and each would open one of its own.
    bool mayBegin(const HttpRequest& request) const {
        return _running[request.isDownload] < (request.isDownload && !_hasDownloaded ? 1 : mostAtOnce);
    }

    bool answer(Transfer& transfer) {
        std::lock_guard lock(_answering);
        if (!_transport) return false;
        transfer.response = _transport(*transfer.request);
        const Bytes body = std::exchange(transfer.response.body, {});
        keep(transfer, transfer.response.status, reinterpret_cast<const char*>(body.data()), body.size());
        return true;
    }

    void begin(Transfer* transfer, const Settings& settings) {
        const HttpRequest& request = *transfer->request;
        CURL* handle = transfer->handle = curl_easy_init();
        auto set = [handle](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
        bool isSecure = request.url.starts_with("https:");
        set(CURLOPT_PRIVATE, transfer);
        set(CURLOPT_URL, request.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_POSTREDIR, CURL_REDIR_POST_301);  // a redirected POST stays a POST
        if (settings.localPort != 0) {
            transfer->route =
                curl_slist_append(nullptr, ("localhost::127.0.0.1:" + std::to_string(settings.localPort)).c_str());
            set(CURLOPT_CONNECT_TO, transfer->route);
            set(CURLOPT_NOPROXY, "localhost");  // where the machine has a proxy, it cannot reach our own servers
        }
        if (!settings.authority.empty()) set(CURLOPT_CAINFO, settings.authority.c_str());

        if (const auto begun = fileSize(request.file).value_or(0); begun > 0)
            set(CURLOPT_RANGE, (std::to_string(begun) + "-").c_str());

        // Give up on a server that stalls or sends too slowly.
        set(CURLOPT_CONNECTTIMEOUT, request.isDownload ? 30L : settings.connectTimeout);
        set(CURLOPT_LOW_SPEED_LIMIT, 100L);
        set(CURLOPT_LOW_SPEED_TIME, 30L);
        if (request.file.empty()) set(CURLOPT_TIMEOUT, 600L);
        set(CURLOPT_QUICK_EXIT, 1L);  // do not wait for a hanging name lookup
        // The phone caches addresses for each network. Curl would keep those of the last network for a minute.
        set(CURLOPT_DNS_CACHE_TIMEOUT, 0L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_PREREQFUNCTION, &forgetKeptConnections);
        set(CURLOPT_PREREQDATA, handle);
        if (request.isDownload) set(CURLOPT_SHARE, _downloads);

        auto addHeader = [transfer](const char* line) {
            transfer->headers = curl_slist_append(transfer->headers, line);
        };
        addHeader("Expect:");  // no round trip before the data
        if (request.method == HttpRequest::Method::Post) {
            // Curl repeats a request when a reused or shared connection breaks, but a POST may be carried out only
            // once. So each gets a connection of its own, also after a redirect.
            set(CURLOPT_SHARE, _posts);
            set(CURLOPT_FORBID_REUSE, 1L);
            set(CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            set(CURLOPT_POSTFIELDS, request.body.empty() ? "" : reinterpret_cast<const char*>(request.body.data()));
            if (request.body.empty()) addHeader("Content-Type:");
        }
        if (settings.localPort != 0) addHeader(dateHeader().c_str());
        for (auto& line : request.headers) addHeader(line.c_str());
        set(CURLOPT_HTTPHEADER, transfer->headers);

        set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(largestAnswer));  // when the size is announced
        set(CURLOPT_WRITEFUNCTION, &receive);
        set(CURLOPT_WRITEDATA, transfer);
        set(CURLOPT_ERRORBUFFER, transfer->error);
        curl_multi_add_handle(_transfers, handle);
        ++_running[request.isDownload];
    }

    void finish(CURL* handle, CURLcode result) {
        Transfer* transfer = nullptr;
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        if (!transfer->request->isDownload) giveUpWhenSilent(handle);
        if (result == CURLE_OPERATION_TIMEDOUT) hangUpIfDead(handle);
        curl_multi_remove_handle(_transfers, handle);
        --_running[transfer->request->isDownload];
        if (transfer->request->isDownload) _hasDownloaded = true;

        HttpResponse& response = transfer->response;
        response.status = static_cast<int>(status);
        response.succeeded = result == CURLE_OK && status / 100 == 2;
        if (result != CURLE_OK) response.error = *transfer->error ? transfer->error : curl_easy_strerror(result);
        response.isCertificateOutOfDate = isCertificateOutOfDate(handle);
        tellTrouble(transfer->request->url, result, response);
        deliver(std::unique_ptr<Transfer>(transfer));
    }

    // Logs why a server does not answer: once, until it does or the reason changes. Only names the host, as the rest of
    // a URL may hold the player's credentials, and players share their logs.
    void tellTrouble(const std::string& url, CURLcode result, const HttpResponse& response) {
        const std::string host = url.substr(0, url.find_first_of("/?", url.find("//") + 2));
        const std::pair trouble(result, response.succeeded ? 0 : response.status);
        if (std::exchange(_troubles[host], trouble) == trouble || response.succeeded) return;
        const std::string status = "status " + std::to_string(response.status);
        logWarning("%s: %s", host.c_str(), (response.error.empty() ? status : response.error).c_str());
    }

    std::mutex _mutex;
    std::deque<std::unique_ptr<Transfer>> _waiting;
    Settings _settings;
    std::mutex _answering;  // held while _transport runs, so that replacing it waits for the call
    Transport _transport;

    std::map<std::string, std::pair<CURLcode, int>> _troubles;  // by host: why it gave no answer to the last request
    CURLM* _transfers = startCurl();
    // Downloads have connections of their own, without the timeout of giveUpWhenSilent(): on a slow line, their own
    // data delays the acknowledgements.
    CURLSH* _downloads = shareConnections();
    CURLSH* _posts = shareConnections();  // only has sessions: a POST keeps no connection
    std::array<int, 2> _running{};        // by HttpRequest::isDownload
    bool _hasDownloaded = false;
    std::atomic<bool> _stopping = false;
    std::thread _thread;
};

// Never destroyed, only stopped: transfers still in flight at exit are abandoned.
Network& network() {
    static Network& network = *new Network;
    static struct Running {
        Running() { network.start(); }
        ~Running() { network.stop(); }
    } running;
    return network;
}

}  // namespace

void send(HttpRequest* request) {
    request->retain();
    auto transfer = std::make_unique<Transfer>();
    transfer->request = request;
    network().add(std::move(transfer));
}

void setConnectTimeout(int seconds) {
    if (seconds > 0) network().change([=](Settings& settings) { settings.connectTimeout = seconds; });
}

void setCertificateAuthority(const std::string& pemFile) {
    network().change([&](Settings& settings) { settings.authority = pemFile; });
}

void setLocalServer(int port) {
    network().change([=](Settings& settings) { settings.localPort = port; });
}

void setHttpTransport(Transport transport) { network().setTransport(std::move(transport)); }

}  // namespace engine
