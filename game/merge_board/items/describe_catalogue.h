// Like platform/types/describe.h, for .cpp files only.
#pragma once
#include <string>

#include "game/merge_board/items/settings.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

// Describes what scripts can read from every catalogue.
template <class T>
Class<Catalogue<T>> DescribeCatalogue(const char* name) {
    Class<Catalogue<T>> c(name);
    c.property("Count", &Catalogue<T>::Count);
    c.property("Keys", &Catalogue<T>::Keys);
    c.method("[]", &Catalogue<T>::Find);
    c.method("Contains", +[](const Catalogue<T>& all, const std::string& key) { return all.Find(key) != nullptr; });
    return c;
}

}  // namespace Game::MergeGames
