// A local HTTP server with fixed responses.
#pragma once
#include <arpa/inet.h>
#include <doctest/doctest.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstddef>
#include <string>
#include <thread>
#include <utility>
#include <vector>

// Answers "/0", "/1", ... with the response of that number and any other path with the first one, then closes the
// connection. An empty response is never sent, and one that ends with "..." never ends: it continues with ten bytes a
// second. After a response with "keep-alive", the connection stays open, but further requests on it are ignored.
class LocalServer {
  public:
    explicit LocalServer(std::vector<std::string> answers) : answers_(std::move(answers)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        REQUIRE(bind(listening_, reinterpret_cast<sockaddr*>(&address), size) == 0);
        REQUIRE(listen(listening_, 8) == 0);
        getsockname(listening_, reinterpret_cast<sockaddr*>(&address), &size);
        url = fmt::format("http://127.0.0.1:{}/", ntohs(address.sin_port));
        thread_ = std::thread([this] { Serve(); });
    }
    ~LocalServer() {
        shutdown(listening_, SHUT_RDWR);
        thread_.join();
        close(listening_);
        for (int open : silent_) close(open);
    }
    std::string url, request;  // its address, and the last request
    std::atomic<int> answered = 0;

  private:
    void Serve() {
        for (int client; (client = accept(listening_, nullptr, nullptr)) >= 0;) {
            request = Received(client);
            const char number = request[std::min(request.find('/') + 1, request.size())];
            const std::string& response =
                answers_[number >= '0' && number <= '9' ? static_cast<size_t>(number - '0') : 0];
            if (response.empty()) {
                silent_.push_back(client);
                continue;
            }
            CHECK(write(client, response.data(), response.size()) == static_cast<ssize_t>(response.size()));
            while (response.ends_with("...") && send(client, ".", 1, MSG_NOSIGNAL) == 1)
                std::this_thread::sleep_for(std::chrono::milliseconds(100));
            if (response.contains("keep-alive"))
                silent_.push_back(client);
            else
                close(client);
            ++answered;
        }
    }
    static std::string Received(int client) {
        std::string received;
        const auto isComplete = [&] {
            const size_t body = received.find("\r\n\r\n"), length = received.find("Content-Length: ");
            if (body == std::string::npos) return false;
            return length > body || received.size() >= body + 4 + std::stoul(received.substr(length + 16, 20));
        };
        char buffer[65536];
        for (ssize_t size; !isComplete() && (size = read(client, buffer, sizeof buffer)) > 0;)
            received.append(buffer, static_cast<size_t>(size));
        return received;
    }
    int listening_ = socket(AF_INET, SOCK_STREAM, 0);
    std::vector<std::string> answers_;
    std::vector<int> silent_;
    std::thread thread_;
};
