#include "engine/services/http.h"

#include "engine/scene/node.h"
#include "engine/scene/parse.h"
#include "engine/scene/world.h"

#include <csignal>
#include <curl/curl.h>
#include <list>

namespace engine::http {

namespace {
constexpr std::size_t longestLine = 4 << 10, longestFile = 16 << 20;

struct Request {
    Handle<Component> owner;
    Answer answer;
    Reply reply;
    std::size_t longest = longestFile;
    CURL* easy = nullptr;
    curl_mime* form = nullptr;

    Request() : easy(curl_easy_init()) {}
    Request(const Request&) = delete;
    ~Request()
    {
        curl_easy_cleanup(easy);
        curl_mime_free(form);
    }
};

constexpr long longestSilence = 10; // seconds

std::size_t takeBody(char* data, std::size_t size, std::size_t count, void* request)
{
    auto& r = *static_cast<Request*>(request);
    auto& body = r.reply.body;
    if (body.size() + size * count > r.longest) return 0; // ends the request
    body.insert(body.end(), data, data + size * count);
    return size * count;
}

std::size_t takeHeader(char* data, std::size_t size, std::size_t count, void* reply)
{
    const std::string_view line(data, size * count);
    if (line.starts_with("HTTP/")) {
        auto& status = static_cast<Reply*>(reply)->error; // "404 Not Found"
        status = line.substr(std::min(line.size(), line.find(' ') + 1));
        status.erase(status.find_last_not_of(" \t\r\n") + 1);
        static_cast<Reply*>(reply)->headers.clear(); // those of an answer that only led here
    } else if (const auto colon = line.find(':'); colon != line.npos) {
        std::string_view value = line.substr(colon + 1);
        value = value.substr(std::min(value.size(), value.find_first_not_of(" \t")));
        static_cast<Reply*>(reply)->headers[lowerCase(line.substr(0, colon))] = value.substr(0, value.find_last_not_of(" \t\r\n") + 1);
    }
    return size * count;
}

// Turns all requests a little each frame. It lives in an object of its own that outlasts the scenes.
class Requests : public Component {
public:
    static Requests& all()
    {
        static Handle<Requests> instance;
        if (!instance.alive()) {
            std::signal(SIGPIPE, SIG_IGN); // a peer that hangs up is an answer, not the end of the game
            Node& node = Node::make("http");
            surviveScenes(node);
            instance = node.add<Requests>();
        }
        return *instance;
    }

    Request& begin(const Component& owner, const std::string& address, Answer answer)
    {
        Request& r = requests_.emplace_back();
        r.owner = owner;
        r.answer = std::move(answer);
        curl_easy_setopt(r.easy, CURLOPT_URL, address.c_str());
        curl_easy_setopt(r.easy, CURLOPT_PROTOCOLS_STR, "http,https");
        if (address.starts_with("http://127.0.0.1:")) curl_easy_setopt(r.easy, CURLOPT_NOPROXY, "*"); // a proxy would ask its own machine
        curl_easy_setopt(r.easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(r.easy, CURLOPT_QUICK_EXIT, 1L); // an address that is still being looked up holds nobody up
        curl_easy_setopt(r.easy, CURLOPT_CONNECTTIMEOUT, longestSilence);
        curl_easy_setopt(r.easy, CURLOPT_LOW_SPEED_TIME, longestSilence);
        curl_easy_setopt(r.easy, CURLOPT_LOW_SPEED_LIMIT, 1L); // bytes in a second: slow is not silent
        curl_easy_setopt(r.easy, CURLOPT_WRITEFUNCTION, takeBody);
        curl_easy_setopt(r.easy, CURLOPT_WRITEDATA, &r);
        curl_easy_setopt(r.easy, CURLOPT_HEADERFUNCTION, takeHeader);
        curl_easy_setopt(r.easy, CURLOPT_HEADERDATA, &r.reply);
        return r;
    }
    void send(Request& r) { curl_multi_add_handle(multi_, r.easy); }

    void onFrame() override
    {
        for (auto r = requests_.begin(); r != requests_.end();) {
            if (r->owner.alive())
                ++r;
            else
                r = drop(r);
        }
        int running = 0, left = 0;
        curl_multi_perform(multi_, &running);
        while (const CURLMsg* message = curl_multi_info_read(multi_, &left))
            if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
    }

    ~Requests() override
    {
        while (!requests_.empty()) drop(requests_.begin());
        curl_multi_cleanup(multi_);
    }

private:
    std::list<Request>::iterator drop(std::list<Request>::iterator r)
    {
        curl_multi_remove_handle(multi_, r->easy);
        return requests_.erase(r);
    }

    void finish(CURL* easy, CURLcode code)
    {
        const auto r = std::ranges::find(requests_, easy, &Request::easy);
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        r->reply.status = int(status);
        r->reply.arrived = code == CURLE_OK;
        if (code != CURLE_OK)
            r->reply.error = curl_easy_strerror(code);
        else if (status < 400)
            r->reply.error.clear();
        const auto owner = r->owner;
        const auto answer = std::move(r->answer);
        const auto reply = std::move(r->reply);
        drop(r);
        if (owner.alive()) answer(reply); // may send the next one, or end who waits for another
    }

    CURLM* multi_ = curl_multi_init();
    std::list<Request> requests_;
};
}

void get(const Component& owner, const std::string& address, Answer answer)
{
    Requests& all = Requests::all();
    Request& r = all.begin(owner, address, std::move(answer));
    r.longest = longestLine;
    all.send(r);
}

void postEmptyForm(const Component& owner, const std::string& address, Answer answer)
{
    Requests& all = Requests::all();
    Request& r = all.begin(owner, address, std::move(answer));
    curl_easy_setopt(r.easy, CURLOPT_POSTFIELDS, "");
    all.send(r);
}

void postFile(const Component& owner, const std::string& address, const std::string& field, const std::string& fileName, const Bytes& file,
              Answer answer)
{
    Requests& all = Requests::all();
    Request& r = all.begin(owner, address, std::move(answer));
    r.form = curl_mime_init(r.easy);
    curl_mimepart* part = curl_mime_addpart(r.form);
    curl_mime_name(part, field.c_str());
    curl_mime_filename(part, fileName.c_str());
    curl_mime_type(part, "application/octet-stream");
    curl_mime_data(part, reinterpret_cast<const char*>(file.data()), file.size());
    curl_easy_setopt(r.easy, CURLOPT_MIMEPOST, r.form);
    all.send(r);
}

std::string encoded(std::string_view text)
{
    std::string out;
    for (const unsigned char c : text)
        if (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '~')
            out += char(c);
        else
            out += fmt::format("%{:02X}", c);
    return out;
}

}
