/*
 * Loads one URL through libcurl on a thread of its own. The constructor sets up everything before
 * it starts that thread; from then on the thread alone writes bytes and error, and setting
 * finished is its signal that others may read them. Destruction goes the other way: ask the thread
 * to stop, wake it, wait for it and then free what it used.
 */
#include "engine/net/HttpRequest.h"

#include <curl/curl.h>

#include <atomic>
#include <stdexcept>
#include <thread>

namespace engine {

struct HttpRequest::Transfer {
  CURL* easy = curl_easy_init();
  CURLM* multi = curl_multi_init();  // a lone request cannot be broken off while it waits, one in here can
  curl_mime* form = nullptr;
  size_t mostBytes;
  Bytes bytes;
  std::string error;
  std::atomic<bool> finished = false, givenUp = false;
  std::thread thread;

  Transfer(const std::string& url, const Form* fields, size_t mostBytes) : mostBytes(mostBytes) {
    if (!easy || !multi) throw std::runtime_error("libcurl does not start");
    // What began encrypted is not sent on in the clear.
    bool secure = url.starts_with("https:");
    curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    // Answers with a status of 400 or more become errors instead of bytes.
    curl_easy_setopt(easy, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");  // all that it can unpack
    // Signals concern the whole process and do not mix with a transfer on a second thread.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // giving up does not wait for a slow look-up of the name
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Transfer::take);
    if (fields) addForm(*fields);
    curl_multi_add_handle(multi, easy);
    // Last, because run uses the handles and options set above.
    thread = std::thread([this] { run(); });
  }

  ~Transfer() {
    givenUp = true;
    // Ends a wait in curl_multi_poll at once, which could otherwise last up to a second.
    curl_multi_wakeup(multi);
    thread.join();
    // The handle leaves the multi before either is freed, and the form outlives the handle that
    // refers to it.
    curl_multi_remove_handle(multi, easy);
    curl_easy_cleanup(easy);
    curl_multi_cleanup(multi);
    curl_mime_free(form);
  }

  void addForm(const Form& fields) {
    form = curl_mime_init(easy);
    for (auto& [name, value] : fields) {
      curl_mimepart* part = curl_mime_addpart(form);
      curl_mime_name(part, name.c_str());
      // Copies the value, so the fields need not outlive the constructor.
      curl_mime_data(part, value.data(), value.size());
    }
    curl_easy_setopt(easy, CURLOPT_MIMEPOST, form);
  }

  static size_t take(const char* data, size_t, size_t count, void* self) {
    auto& transfer = *static_cast<Transfer*>(self);
    // Checked before storing, and counted after unpacking, so a small packed answer cannot grow
    // past the limit. The error returned here ends the transfer, and run gives it its text.
    if (transfer.bytes.size() + count > transfer.mostBytes) return CURL_WRITEFUNC_ERROR;
    transfer.bytes.insert(transfer.bytes.end(), data, data + count);
    return count;
  }

  void run() {
    int running = 1;
    while (!givenUp && running) {
      curl_multi_perform(multi, &running);
      if (running) curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
    int left = 0;
    if (CURLMsg* message = curl_multi_info_read(multi, &left); message && message->data.result != CURLE_OK) {
      error = message->data.result == CURLE_WRITE_ERROR ? "the answer is too long"
                                                        : curl_easy_strerror(message->data.result);
      // No half answer is left beside an error.
      bytes.clear();
    }
    // Must stay last: whoever sees it true may read error and bytes without a lock.
    finished = true;
  }
};

HttpRequest::HttpRequest(const std::string& url, size_t mostBytes)
    : transfer_(std::make_unique<Transfer>(url, nullptr, mostBytes)) {}
HttpRequest::HttpRequest(const std::string& url, const Form& form, size_t mostBytes)
    : transfer_(std::make_unique<Transfer>(url, &form, mostBytes)) {}
HttpRequest::~HttpRequest() = default;

bool HttpRequest::finished() const { return transfer_->finished; }
const std::string& HttpRequest::error() const { return transfer_->error; }
const Bytes& HttpRequest::bytes() const { return transfer_->bytes; }

}  // namespace engine
