#include "engine/core/app_paths.h"

#include "platform/app/app.h"

namespace DeduzUrazod::AppPaths {

std::filesystem::path PersistentData() { return app::TheApp().DataFolder(); }
std::filesystem::path TemporaryCache() { return PersistentData() / "cache"; }
std::filesystem::path DatabaseFile() { return PersistentData() / "data.db"; }
std::filesystem::path Logs() { return PersistentData() / "Logs"; }

}  // namespace DeduzUrazod::AppPaths
