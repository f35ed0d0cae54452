// The way to the makers' servers: JSON over HTTP. Nothing throws for what the network does, and an answer always comes.
//     const ServiceAnswer answer = co_await Send({.method = "POST", .path = "/purchase/make", .members = {{"sku", sku}}});
//     if (answer.IsSuccess()) Count(answer.Read<Purchase>());
// A client derives from this and tells who it is. When the server no longer knows it (401), it is asked for a new
// session, once, and the request is sent again.
#pragma once
#include "platform/http/http.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

enum class RequestResult { ApiError = 0, NetworkError = 1, Success = 2 };

struct ServiceRequest {
    std::string method;  // GET, PUT, POST, PATCH or DELETE
    std::string path;    // below the address of the service
    // In the body without what is 0, false or null; in the address for GET, DELETE and bytes, without what is null.
    Json::Object members = {};
    std::string bytes = {};       // a body that is no JSON
    bool sendsZeros = false;      // also in the body
    bool tokenInAddress = false;  // as "auth", the last one, instead of the headers
    bool renews = true;           // false for the requests that make a session
};

struct ServiceAnswer {
    RequestResult result = RequestResult::ApiError;
    int status = 0;     // 0 when nobody answered
    int errorCode = 0;  // the service's own
    Json body = {};     // of an error, too

    bool IsSuccess() const { return result == RequestResult::Success; }
    // The body as a described object. One that doesn't fit is an error line, and the answer an ApiError from then on.
    template <class T>
    T Read() {
        T value{};
        return Fill(typeOf<T>, &value) ? value : T{};
    }

  private:
    bool Fill(const Type& type, void* value);
};

class ServiceClient : public Owner {
  public:
    // `service` is its name among the hosts of the settings; where there is none, nobody is asked and each answer is a
    // NetworkError. Each path begins with `version`, if there is one.
    explicit ServiceClient(std::string service, std::string version = {});
    Task<ServiceAnswer> Send(ServiceRequest request);

  protected:
    virtual std::string Token() const { return {}; }
    virtual http::Headers Identity() const;  // the token as a bearer, if there is one
    // True when the token and the headers are good again. Those who need it at the same time share one.
    virtual Task<bool> NewSession();
    // An error that the server explains in its body. Writes the error line, and may set the code.
    virtual void OnError(const ServiceRequest& request, ServiceAnswer& answer);
    void LogRefusal(const ServiceRequest& request, std::string_view why) const;
    Task<bool> Renew();  // the one new session

    const std::string service_;

  private:
    Task<ServiceAnswer> SendOnce(ServiceRequest request);
    ServiceAnswer Judge(const ServiceRequest& request, const http::Response& response);

    const std::string version_;
    Task<bool> renewal_;
};

}  // namespace DeduzUrazod
