// The result of a request to the tournament service.
//     const Result<Tournament> found = co_await tournaments->FindTournamentToParticipateIn(type);
//     if (found.Success() && found.Content) Enter(*found.Content);
#pragma once
#include <optional>

#include "engine/services/requests/service_client.h"

namespace DeduzUrazod {

enum class ApiErrorCode { Unknown = 0, EnterTournamentError = 1 };  // EnterTournamentError: closed for this player

template <class T>
struct Result {
    DeduzUrazod::RequestResult RequestResult = DeduzUrazod::RequestResult::ApiError;  // also if nothing was sent
    DeduzUrazod::ApiErrorCode ApiErrorCode = DeduzUrazod::ApiErrorCode::Unknown;
    std::optional<T> Content;  // nullopt also if nothing was found

    bool Success() const { return RequestResult == DeduzUrazod::RequestResult::Success; }
};

}  // namespace DeduzUrazod
