/*
 * Turns a ServiceRequest into an HTTP request, and the response into a ServiceResponse. Send makes
 * an attempt through SendOnce, which builds the address, headers and body and has ReadResponse
 * sort the outcome into success, refusal or network failure. After a 401, Send awaits Renew and
 * makes a second and last attempt, for which the token is read again. Concurrent requests share
 * renewal_, and derived classes take part through Token, Identity, NewSession and OnError.
 */
#include "engine/services/requests/service_client.h"

#include <fmt/format.h>

#include <tuple>

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// Expects a boolean, number or text: AddPairs has already split up objects and lists and dropped
// null.
std::string ValueText(const Json& value) {
    if (const bool* flag = value.AsBool()) return *flag ? "True" : "False";
    if (const int64_t* number = value.AsInteger()) return fmt::to_string(*number);
    if (const double* number = value.AsReal()) return fmt::to_string(*number);
    return *value.AsText();
}

// {"a": {"b": 1, "c": [2, null, 3]}} gives a.b=1, a.c[0]=2 and a.c[2]=3: a dropped null doesn't
// shift later indices. Empty objects and lists give nothing.
void AddPairs(std::vector<std::pair<std::string, std::string>>& pairs, const std::string& name, const Json& value) {
    if (const Json::Object* members = value.AsObject()) {
        for (const auto& [inner, entry] : *members) AddPairs(pairs, name.empty() ? inner : name + "." + inner, entry);
    } else if (const Json::List* entries = value.AsList()) {
        for (size_t i = 0; i < entries->size(); ++i) AddPairs(pairs, fmt::format("{}[{}]", name, i), (*entries)[i]);
    } else if (!value.IsNull()) {
        pairs.emplace_back(name, ValueText(value));
    }
}

bool IsDefault(const Json& value) {
    return value.IsNull() || value == Json(false) || value == Json(0) || value == Json(0.0);
}

// Filters only the top level: {"count": 0, "item": {"n": 0}} becomes {"item": {"n": 0}}. Empty
// texts and lists stay. If nothing is left, the body is empty, but a PUT still sends an empty
// object.
std::string BodyOf(const ServiceRequest& request) {
    Json::Object members = request.members;
    std::erase_if(members, [&](const Json::Entry& member) {
        return request.sendsZeros ? member.value.IsNull() : IsDefault(member.value);
    });
    return members.empty() && request.method != "PUT" ? std::string() : Json(members).ToText();
}

// Recognises temporary errors of the storage service, which aren't logged.
bool IsPassing(const http::Response& response) {
    constexpr std::tuple<int, std::string_view> known[] = {{400, "<Code>RequestTimeout</Code>"},
                                                           {403, "<Code>SignatureDoesNotMatch</Code>"},
                                                           {500, "<Code>InternalError</Code>"}};
    return std::ranges::any_of(known, [&](const auto& one) {
        return response.status == std::get<0>(one) && response.body.contains(std::get<1>(one));
    });
}

}  // namespace

std::vector<std::pair<std::string, std::string>> ToKeyValue(const Json& object) {
    std::vector<std::pair<std::string, std::string>> pairs;
    AddPairs(pairs, "", object);
    return pairs;
}

// A null body succeeds and leaves the value as it was. A failure may leave the value partly
// filled, so Read then returns a fresh T.
bool ServiceResponse::Fill(const Type& type, void* value) {
    if (!IsSuccess()) return false;
    try {
        if (!body.IsNull()) FillFromJson(type, value, body);
        return true;
    } catch (const std::exception& error) {
        LogException(error, "ServiceResponse");
        result = RequestResult::ApiError;
        return false;
    }
}

ServiceClient::ServiceClient(std::string service, std::string version)
    : service_(std::move(service)), version_(std::move(version)) {}

Task<ServiceResponse> ServiceClient::Send(ServiceRequest request) {
    ServiceResponse response = co_await SendOnce(request);
    // NewSession must send its own requests with `renews` off: otherwise their 401 would wait for
    // the very renewal that is waiting for them.
    if (response.result != RequestResult::ApiError || response.status != 401 || !request.renews) co_return response;
    if (co_await Renew()) co_return co_await SendOnce(std::move(request));
    LogError("{}: Can't create new session.", ToString());
    co_return response;
}

std::string ServiceClient::Url(const ServiceRequest& request) const {
    return TheEnvironment().Url(service_, version_ + request.path);
}

Task<bool> ServiceClient::Renew() {
    // While a renewal is running, a further 401 gets the same task instead of starting a second
    // session.
    if (renewal_.IsDone()) renewal_ = NewSession();
    return renewal_;
}

Task<ServiceResponse> ServiceClient::SendOnce(ServiceRequest request) {
    std::string url = Url(request);
    if (url.empty()) co_return ServiceResponse{.result = RequestResult::NetworkError};
    const bool hasBody = request.bytes.empty() && request.method != "GET" && request.method != "DELETE";
    if (!hasBody) {
        std::string query;
        // Unlike in a body, 0 and false are kept by default: {"page": 0} gives ?page=0.
        for (const auto& [name, value] : ToKeyValue(request.members))
            query += fmt::format("{}{}={}", query.empty() ? "?" : "&", http::Escaped(name), http::Escaped(value));
        url += query;
        const std::string token = request.tokenInAddress ? Token() : std::string();
        // ReadResponse logs Url(request) instead of this address, which may contain the token.
        if (!token.empty()) url += (query.empty() ? "?auth=" : "&auth=") + http::Escaped(token);
    }

    http::Request sent{.method = request.method, .url = std::move(url)};
    const bool isPatch = request.method == "PATCH";
    // Sent as a POST that names the real method in a header, for servers or proxies that don't
    // accept PATCH.
    if (isPatch) sent.method = "POST";
    if (isPatch) sent.headers.emplace_back("X-HTTP-Method-Override", "PATCH");
    // Must precede the assignment of the body, which moves `bytes` out of the request.
    sent.headers.emplace_back("Content-Type", request.bytes.empty() ? "application/json" : "application/octet-stream");
    if (!request.tokenInAddress) std::ranges::copy(Identity(), std::back_inserter(sent.headers));
    sent.body = hasBody ? BodyOf(request) : std::move(request.bytes);

    const http::Response response = co_await http::Send(std::move(sent));
    co_return ReadResponse(request, response);
}

ServiceResponse ServiceClient::ReadResponse(const ServiceRequest& request, const http::Response& response) {
    ServiceResponse answer{.status = response.status};
    const bool isRefused = response.problem == http::Problem::Status;
    if (!response.IsSuccess() && !isRefused) {
        answer.result = RequestResult::NetworkError;
        return answer;
    }
    if (isRefused && IsPassing(response)) return answer;
    // The response to a DELETE isn't parsed. A blank response is no error in itself: status 200
    // without a body is a Success with a null body.
    const bool hasBody = !Trimmed(response.body).empty() && response.status != 204 && request.method != "DELETE";
    if (isRefused && !hasBody) {
        // A 401 is left to Send, which may renew the session.
        if (response.status != 401)
            LogError("{}: {}. Request [{}] {}", ToString(), response.error, response.status, Url(request));
        return answer;
    }
    try {
        if (hasBody) answer.body = Json::Parse(response.body);
    } catch (const JsonError&) {  // its text may contain parts of a successful response, which may have secrets
        const std::string refusal = isRefused ? " -> " + response.body : "";
        LogError("{}: JSON deserialization exception [{}] {}{}", ToString(), response.status, Url(request), refusal);
        return answer;
    }
    // The text "null" differs from a blank response: with status 200, it leaves the result an
    // ApiError and sets the status to 0.
    if (isRefused && answer.body.IsNull())
        LogError("{}: Deserialize object is null. {}", ToString(), response.body);
    else if (isRefused)
        OnError(request, answer);
    else if (hasBody && answer.body.IsNull())
        answer.status = 0;
    else
        answer.result = RequestResult::Success;
    return answer;
}

http::Headers ServiceClient::Identity() const {
    const std::string token = Token();
    if (token.empty()) return {};
    return {{"Authorization", "Bearer " + token}};
}

// Without an override, a 401 ends in Send's error message and the first answer.
Task<bool> ServiceClient::NewSession() { co_return false; }

void ServiceClient::OnError(const ServiceRequest& request, ServiceResponse& response) {
    if (response.status == 401) return LogWarning("{}: Access token expired", ToString());
    // The first text that isn't empty is logged: "Sold out" for {"error": "", "message": "Sold
    // out"}.
    for (const char* name : {"error", "message"}) {
        const std::string why = response.body.TextOf(name);
        if (!why.empty()) return LogRefusal(request, why);
    }
    LogRefusal(request, "Unknown Error");
}

void ServiceClient::LogRefusal(const ServiceRequest& request, std::string_view why) const {
    LogError("{}: [{}] {}{} - {}", ToString(), request.method, version_, request.path, why);
}

}  // namespace DeduzUrazod
