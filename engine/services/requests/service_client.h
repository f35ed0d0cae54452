// The base class of the backend's clients, which exchange JSON over HTTP. Network problems never throw, and each
// request gets an answer.
//     ServiceResponse answer = co_await Send({.method = "POST", .path = "/purchase/make", .members = {{"sku", sku}}});
//     if (answer.IsSuccess()) Count(answer.Read<Purchase>());
// A derived class supplies the token. If the server rejects it (401), the client requests a new session once, and
// repeats the request.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/http/http.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

enum class RequestResult { ApiError = 0, NetworkError = 1, Success = 2 };

struct ServiceRequest {
    std::string method;  // GET, PUT, POST, PATCH or DELETE
    std::string path;    // relative to the address of the service
    // Sent in the body, without 0, false and null; for GET, DELETE and `bytes` in the URL, without null.
    Json::Object members = {};
    std::string bytes = {};       // a body that isn't JSON
    bool sendsZeros = false;      // includes 0 and false in the body
    bool tokenInAddress = false;  // appended to the URL as "auth" instead of using the headers
    bool renews = true;           // false for requests that create a session
};

struct ServiceResponse {
    RequestResult result = RequestResult::ApiError;
    int status = 0;     // 0 if there was no response
    int errorCode = 0;  // defined by the service
    Json body = {};     // also present for errors

    bool IsSuccess() const { return result == RequestResult::Success; }
    // Returns the body as a described type. If it doesn't fit, logs an error and turns the answer into an ApiError.
    template <class T>
    T Read() {
        T value{};
        return Fill(typeOf<T>, &value) ? value : T{};
    }

  private:
    bool Fill(const Type& type, void* value);
};

// Lists the values of a JSON tree in order, without null: for a query string, for example. Nested members are named
// "a.b", list entries "a[0]".
std::vector<std::pair<std::string, std::string>> ToKeyValue(const Json& object);

class ServiceClient : public Owner {
  public:
    // `service` is a name among the hosts in the settings. If it has no host, nothing is sent and each answer is a
    // NetworkError. Each path begins with `version`, if there is one.
    explicit ServiceClient(std::string service, std::string version = {});
    Task<ServiceResponse> Send(ServiceRequest request);

  protected:
    virtual std::string Token() const { return {}; }
    virtual http::Headers Identity() const;  // the bearer token, if there is one
    // Returns true if the token and the headers are valid again. Concurrent requests share one renewal.
    virtual Task<bool> NewSession();
    // Called for an error that the server explains in the body. Logs it, and may set `errorCode`.
    virtual void OnError(const ServiceRequest& request, ServiceResponse& response);
    void LogRefusal(const ServiceRequest& request, std::string_view why) const;
    Task<bool> Renew();  // joins a renewal in progress

    const std::string service_;

  private:
    std::string Url(const ServiceRequest& request) const;  // without its query
    Task<ServiceResponse> SendOnce(ServiceRequest request);
    ServiceResponse ReadResponse(const ServiceRequest& request, const http::Response& response);

    const std::string version_;
    Task<bool> renewal_;
};

}  // namespace DeduzUrazod
