// How a question to the tournaments' service ended.
//     const Result<Tournament> found = co_await tournaments->FindTournamentToParticipateIn(type);
//     if (found.Success() && found.Content) Enter(*found.Content);
#pragma once
#include "engine/services/requests/service_client.h"

namespace DeduzUrazod {

enum class ApiErrorCode { Unknown = 0, EnterTournamentError = 1 };  // the second: it takes this player no longer

template <class T>
struct Result {
    DeduzUrazod::RequestResult RequestResult = DeduzUrazod::RequestResult::ApiError;  // also what was never asked
    DeduzUrazod::ApiErrorCode ApiErrorCode = DeduzUrazod::ApiErrorCode::Unknown;
    std::optional<T> Content;  // nothing also where there is no such thing

    bool Success() const { return RequestResult == DeduzUrazod::RequestResult::Success; }
};

}  // namespace DeduzUrazod
