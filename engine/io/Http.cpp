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

constexpr std::size_t maxBodySize = 64u << 20;
constexpr int maxRunning = 8;  // downloads at the same time, and as many other requests

// The network thread owns this struct; only the main thread changes the request's reference count.
struct Transfer {
    HttpRequest* request;
    HttpResponse response;
    OutstandingWork outstanding;
    std::ofstream file = {};  // for HttpRequest::file; opened when the first data arrives
    CURL* handle = nullptr;
    curl_slist *headers = nullptr, *route = nullptr;
    char error[CURL_ERROR_SIZE] = "";
    bool isRepeated = false;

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

bool isSuccess(long status) { return status / 100 == 2; }

bool appendToBody(Bytes& body, const char* data, std::size_t size) {
    if (body.size() + size > maxBodySize) return false;
    body.insert(body.end(), data, data + size);
    return true;
}

void openFile(Transfer& transfer, long status) {
    constexpr int partialContent = 206;
    const bool continuesFile = status == partialContent;
    transfer.file.open(transfer.request->file, std::ios::binary | (continuesFile ? std::ios::app : std::ios::trunc));
}

// On failure, or if the file becomes too large, removes it and returns false.
bool appendToFile(Transfer& transfer, long status, const char* data, std::size_t size) {
    std::ofstream& file = transfer.file;
    if (!file.is_open()) openFile(transfer, status);  // the status tells whether only the rest of the file comes
    file.write(data, static_cast<std::streamsize>(size));
    const bool isStored = file && file.tellp() <= std::streamoff(maxBodySize);
    if (isStored) return true;
    file.close();
    removeFile(transfer.request->file);  // the disk may be full, and a save needs the space
    return false;
}

// False if the answer is too large, or cannot be stored.
bool storeData(Transfer& transfer, long status, const char* data, std::size_t size) {
    const bool goesToFile = !transfer.request->file.empty() && isSuccess(status);
    return goesToFile ? appendToFile(transfer, status, data, size) : appendToBody(transfer.response.body, data, size);
}

// Curl calls this for each piece of the answer. Returning less than `size` ends the transfer.
std::size_t receiveData(char* data, std::size_t, std::size_t size, void* userData) {
    auto& transfer = *static_cast<Transfer*>(userData);
    long status = 0;
    curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
    return storeData(transfer, status, data, size) ? size : 0;
}

// Tells a local server the time in the game, which tests and scripts can change.
std::string dateHeader() {
    // In English, as HTTP needs it: strftime() would use the device's language.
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

// Only the main thread may call the callback and release the request.
void deliver(std::unique_ptr<Transfer> transfer) {
    transfer->file.close();
    post([request = transfer->request, response = std::move(transfer->response)] {
        notify(request->onAnswer, *request, response);
        request->release();
    });
}

curl_socket_t socketOf(CURL* handle) {
    curl_socket_t socket = CURL_SOCKET_BAD;
    curl_easy_getinfo(handle, CURLINFO_ACTIVESOCKET, &socket);
    return socket;
}

// A finished request leaves its connection open for the next one. But when a phone changes from Wi-Fi to mobile data,
// open connections die without being closed. This timeout ends one that does not acknowledge the next request, and curl
// then repeats the request on another.
void limitSilence(CURL* finished) {
    constexpr int timeout = 8'000;  // milliseconds
    const curl_socket_t socket = socketOf(finished);
    if (socket != CURL_SOCKET_BAD) setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &timeout, sizeof timeout);
}

// If the server has sent nothing for a while, closes the connection: with HTTP/2, curl would otherwise send the next
// request on the same dead one.
void closeIfSilent(CURL* timedOut) {
    constexpr unsigned maxSilence = 20'000;  // milliseconds
    const curl_socket_t socket = socketOf(timedOut);
    if (socket == CURL_SOCKET_BAD) return;
    tcp_info state = {};
    socklen_t size = sizeof state;
    const bool isKnown = getsockopt(socket, IPPROTO_TCP, TCP_INFO, &state, &size) == 0;
    if (isKnown && state.tcpi_last_data_recv > maxSilence) shutdown(socket, SHUT_RDWR);
}

// Whether the server has closed the connection before it has answered, as after a pause, or when it restarts. With
// HTTP/1.1, curl itself repeats such a request on another connection.
bool mustRepeat(const Transfer& transfer, CURLcode result, long status) {
    const bool isConnectionClosed = result == CURLE_HTTP2 || result == CURLE_PARTIAL_FILE;
    const bool isGet = transfer.request->method == HttpRequest::Method::Get;
    return isConnectionClosed && isGet && status == 0 && !transfer.isRepeated;
}

bool isCertificateOutOfDate(CURL* finished) {
    long problem = X509_V_OK;
    curl_easy_getinfo(finished, CURLINFO_SSL_VERIFYRESULT, &problem);
    return problem == X509_V_ERR_CERT_NOT_YET_VALID || problem == X509_V_ERR_CERT_HAS_EXPIRED;
}

// Called before each request. If its connection turns out to be dead, curl sends it again. The other open connections
// are probably dead, too, so the second attempt has to open a new one.
int avoidOldConnections(void* handle, char*, char*, int, int) {
    constexpr long maxAge = 0;
    curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, maxAge);
    return CURL_PREREQFUNC_OK;
}

CURLM* startCurl() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return curl_multi_init();
}

// Requests of one kind, such as all downloads, share connections and TLS sessions. With an old session, a new
// connection is cheaper.
CURLSH* shareConnections() {
    CURLSH* share = curl_share_init();
    for (curl_lock_data shared : {CURL_LOCK_DATA_CONNECT, CURL_LOCK_DATA_SSL_SESSION})
        curl_share_setopt(share, CURLSHOPT_SHARE, shared);
    return share;
}

template <class Value> void setOption(const Transfer& transfer, CURLoption option, Value value) {
    curl_easy_setopt(transfer.handle, option, value);
}

void addHeader(Transfer& transfer, const std::string& line) {
    transfer.headers = curl_slist_append(transfer.headers, line.c_str());
}

// A redirect must not lead from an encrypted address to an unencrypted one.
void setAddress(Transfer& transfer, const Settings& settings) {
    const std::string& url = transfer.request->url;
    const bool isEncrypted = url.starts_with("https:");
    setOption(transfer, CURLOPT_URL, url.c_str());
    setOption(transfer, CURLOPT_PROTOCOLS_STR, "http,https");
    setOption(transfer, CURLOPT_FOLLOWLOCATION, 1L);
    setOption(transfer, CURLOPT_REDIR_PROTOCOLS_STR, isEncrypted ? "https" : "http,https");
    setOption(transfer, CURLOPT_MAXREDIRS, 5L);
    setOption(transfer, CURLOPT_POSTREDIR, CURL_REDIR_POST_301);  // else a redirected POST becomes a GET
    if (!settings.authority.empty()) setOption(transfer, CURLOPT_CAINFO, settings.authority.c_str());
}

void routeToLocalServer(Transfer& transfer, int port) {
    const std::string route = "localhost::127.0.0.1:" + std::to_string(port);
    transfer.route = curl_slist_append(nullptr, route.c_str());
    setOption(transfer, CURLOPT_CONNECT_TO, transfer.route);
    setOption(transfer, CURLOPT_NOPROXY, "localhost");  // a proxy could not reach a server on this machine
}

void setTimeouts(const Transfer& transfer, const Settings& settings) {
    constexpr long downloadConnectTimeout = 30, maxSlowSeconds = 30, maxSeconds = 600;
    constexpr long slowSpeed = 100;  // bytes a second
    const HttpRequest& request = *transfer.request;
    setOption(transfer, CURLOPT_CONNECTTIMEOUT, request.isDownload ? downloadConnectTimeout : settings.connectTimeout);
    setOption(transfer, CURLOPT_LOW_SPEED_LIMIT, slowSpeed);
    setOption(transfer, CURLOPT_LOW_SPEED_TIME, maxSlowSeconds);
    const bool isTimeLimited = request.file.empty();  // a file may take any time, as long as data arrives
    if (isTimeLimited) setOption(transfer, CURLOPT_TIMEOUT, maxSeconds);
    setOption(transfer, CURLOPT_QUICK_EXIT, 1L);  // after a timeout, does not wait for a name lookup
}

// Lets receiveData() store the answer: in the request's file or, if it has none, in the response.
void setReceiver(Transfer& transfer) {
    // If the file was downloaded in part, requests only the rest.
    const auto alreadyThere = fileSize(transfer.request->file).value_or(0);  // 0 without a file
    if (alreadyThere > 0) setOption(transfer, CURLOPT_RANGE, (std::to_string(alreadyThere) + "-").c_str());
    // Refuses an answer that announces too large a size. If it announces none, receiveData() limits it.
    setOption(transfer, CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(maxBodySize));
    setOption(transfer, CURLOPT_WRITEFUNCTION, &receiveData);
    setOption(transfer, CURLOPT_WRITEDATA, &transfer);
    setOption(transfer, CURLOPT_ERRORBUFFER, transfer.error);
}

// One thread carries out all requests at the same time.
class Network {
public:
    void start() { _thread = std::thread(&Network::run, this); }

    void stop() {
        _isStopping = true;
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
        std::lock_guard lock(_transportMutex);
        _transport = std::move(transport);
    }

private:
    void run() {
        constexpr int oneMinute = 60'000;
        while (!_isStopping) {
            beginWaitingTransfers();
            int ignored;
            const auto runningBefore = _running;
            // Two calls: if an address of the host is dead, curl gives it up in the first call, and tries the next
            // address in the second. Without this loop, the second call would come too late.
            for (int call = 0; call < 2; ++call) curl_multi_perform(_transfers, &ignored);
            while (CURLMsg* message = curl_multi_info_read(_transfers, &ignored))
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            // If a transfer has finished, the next one may begin at once.
            const bool hasAnyFinished = _running != runningBefore;
            if (!hasAnyFinished) curl_multi_poll(_transfers, nullptr, 0, oneMinute, nullptr);
        }
    }

    void beginWaitingTransfers() {
        Settings settings;
        while (std::unique_ptr<Transfer> transfer = takeNextTransfer(settings)) {
            if (answerByTransport(*transfer))
                deliver(std::move(transfer));
            else
                begin(transfer.release(), settings);
        }
    }

    std::unique_ptr<Transfer> takeNextTransfer(Settings& settings) {
        std::lock_guard lock(_mutex);
        auto next = std::ranges::find_if(_waiting, [this](auto& transfer) { return mayBegin(*transfer->request); });
        if (next == _waiting.end()) return nullptr;
        std::unique_ptr<Transfer> transfer = std::move(*next);
        _waiting.erase(next);
        settings = _settings;
        return transfer;
    }

    // At its start, the game requests all resource packs at once. The first download begins alone: the others then
    // share its connection (HTTP/2) instead of opening one each.
    bool mayBegin(const HttpRequest& request) const {
        const bool isFirstDownload = request.isDownload && !_hasDownloaded;
        return _running[request.isDownload] < (isFirstDownload ? 1 : maxRunning);
    }

    bool answerByTransport(Transfer& transfer) {
        std::lock_guard lock(_transportMutex);
        if (!_transport) return false;
        transfer.response = _transport(*transfer.request);
        // Like a server's answer, the body may belong into a file.
        const Bytes body = std::exchange(transfer.response.body, {});
        storeData(transfer, transfer.response.status, reinterpret_cast<const char*>(body.data()), body.size());
        return true;
    }

    void begin(Transfer* transfer, const Settings& settings) {
        const HttpRequest& request = *transfer->request;
        transfer->handle = curl_easy_init();
        setOption(*transfer, CURLOPT_PRIVATE, transfer);  // for finish(), which gets only the handle
        setAddress(*transfer, settings);
        if (settings.localPort != 0) routeToLocalServer(*transfer, settings.localPort);
        setTimeouts(*transfer, settings);
        setReceiver(*transfer);
        setOption(*transfer, CURLOPT_NOSIGNAL, 1L);
        // Curl would keep a host's addresses for a minute, but they may change when the phone changes to another
        // network.
        setOption(*transfer, CURLOPT_DNS_CACHE_TIMEOUT, 0L);
        setOption(*transfer, CURLOPT_PREREQFUNCTION, &avoidOldConnections);
        setOption(*transfer, CURLOPT_PREREQDATA, transfer->handle);
        if (request.isDownload) setOption(*transfer, CURLOPT_SHARE, _downloads);

        addHeader(*transfer, "Expect:");  // removes it: curl would wait for the server before it sends data
        if (request.method == HttpRequest::Method::Post) setPost(*transfer);
        if (settings.localPort != 0) addHeader(*transfer, dateHeader());
        for (auto& line : request.headers) addHeader(*transfer, line);
        setOption(*transfer, CURLOPT_HTTPHEADER, transfer->headers);
        curl_multi_add_handle(_transfers, transfer->handle);
        ++_running[request.isDownload];
    }

    void setPost(Transfer& transfer) {
        // Curl repeats a request that was sent on an old connection if that breaks. But a POST must not be carried out
        // twice, so each gets a new connection, also after a redirect.
        setOption(transfer, CURLOPT_SHARE, _posts);
        setOption(transfer, CURLOPT_FORBID_REUSE, 1L);
        setOption(transfer, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);

        const Bytes& body = transfer.request->body;
        setOption(transfer, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
        setOption(transfer, CURLOPT_POSTFIELDS, body.empty() ? "" : reinterpret_cast<const char*>(body.data()));
        if (body.empty()) addHeader(transfer, "Content-Type:");  // removes curl's own header
    }

    void finish(CURL* handle, CURLcode result) {
        Transfer* transfer = nullptr;
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        if (!transfer->request->isDownload) limitSilence(handle);
        if (result == CURLE_OPERATION_TIMEDOUT) closeIfSilent(handle);
        curl_multi_remove_handle(_transfers, handle);
        if (mustRepeat(*transfer, result, status)) {
            transfer->isRepeated = true;
            setOption(*transfer, CURLOPT_FRESH_CONNECT, 1L);
            curl_multi_add_handle(_transfers, handle);
            return;
        }
        --_running[transfer->request->isDownload];
        if (transfer->request->isDownload) _hasDownloaded = true;

        HttpResponse& response = transfer->response;
        response.status = static_cast<int>(status);
        response.succeeded = result == CURLE_OK && isSuccess(status);
        if (result != CURLE_OK) response.error = *transfer->error ? transfer->error : curl_easy_strerror(result);
        response.isCertificateOutOfDate = isCertificateOutOfDate(handle);
        logFailure(transfer->request->url, result, response);
        deliver(std::unique_ptr<Transfer>(transfer));
    }

    // Logs the same reason only once, and only the host: players share their logs, and the rest of a URL may contain
    // their credentials.
    void logFailure(const std::string& url, CURLcode result, const HttpResponse& response) {
        const std::string host = url.substr(0, url.find_first_of("/?", url.find("//") + 2));
        const std::pair reason(result, response.succeeded ? 0 : response.status);
        const bool isSameAsBefore = _lastFailures[host] == reason;
        _lastFailures[host] = reason;
        if (response.succeeded || isSameAsBefore) return;
        const std::string status = "status " + std::to_string(response.status);
        logWarning("%s: %s", host.c_str(), (response.error.empty() ? status : response.error).c_str());
    }

    std::mutex _mutex;
    std::deque<std::unique_ptr<Transfer>> _waiting;
    Settings _settings;
    std::mutex _transportMutex;  // locked while _transport runs: setTransport() waits for the end of the call
    Transport _transport;

    // For each host, curl's result and the HTTP status of the last request; {CURLE_OK, 0} after a success.
    std::map<std::string, std::pair<CURLcode, int>> _lastFailures;
    CURLM* _transfers = startCurl();
    // Downloads do not share the connections of other requests. Those are closed if the server acknowledges nothing for
    // 8 seconds (see limitSilence()), and on a slow line, a download can delay acknowledgements for longer.
    CURLSH* _downloads = shareConnections();
    CURLSH* _posts = shareConnections();  // these share only TLS sessions: each POST opens its own connection
    std::array<int, 2> _running{};        // [1]: downloads; [0]: other requests
    bool _hasDownloaded = false;
    std::atomic<bool> _isStopping = false;
    std::thread _thread;
};

// All requests go through this one object. Its thread starts at the first call, and stops when the process ends. The
// object itself is never destroyed, as it may still have unfinished transfers then.
Network& network() {
    static Network& network = *new Network;
    static struct Running {  // its destructor runs when the process ends
        Running() { network.start(); }
        ~Running() { network.stop(); }
    } running;
    return network;
}

}  // namespace

void send(HttpRequest* request) {
    request->retain();  // until deliver() has called `onAnswer`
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
