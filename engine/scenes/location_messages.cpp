/*
 * Passes messages to active scenes at once and queues the rest, in memory and as JSON text in the
 * local database. Find loads a scene's queue on first use, SendMessage and the cancel methods
 * change it and write it back through Store, and Deliver hands it over when the scene is
 * activated. An entry in waiting_ means that the scene already has a stored row, which decides
 * between inserting and updating.
 */
#include "engine/scenes/location_messages.h"

#include "engine/database/data_requester.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/base/log.h"
#include "platform/types/json.h"

namespace DeduzUrazod {
namespace {

struct Message {
    std::string name;
    // No value and an empty value stay distinct when stored: the first becomes null, the second
    // "".
    std::optional<std::string> value;
};
using Messages = std::vector<Message>;

// [["purchase",null],["gift","gold"]]
std::string ToText(const Messages& messages) {
    Json::List list;
    for (const Message& message : messages)
        list.push_back(Json::List{message.name, message.value ? Json(*message.value) : Json()});
    return Json(std::move(list)).ToText();
}

Messages FromText(const std::string& text) {
    Messages messages;
    // Empty text is what CancelMessages stores, so it means no messages rather than bad data. A
    // malformed pair throws, and Find catches that.
    if (text.empty()) return messages;
    const Json json = Json::Parse(text);
    if (json.IsNull()) return messages;
    for (const Json& pair : json.To<Json::List>()) {
        const auto both = pair.To<Json::List>();
        if (both.size() != 2) throw BadValue("A message must consist of a name and a value");
        messages.push_back({both[0].To<std::string>(), both[1].To<std::optional<std::string>>()});
    }
    return messages;
}

class LocationMessageDispatcher final : public Owner, public ILocationMessageDispatcher {
  public:
    explicit LocationMessageDispatcher(IScenesManager& scenes) : scenes_(&scenes) {
        scenes.OnSceneActivated.Add(*this, &LocationMessageDispatcher::Deliver);
    }

    void SendMessage(const std::string& scene, const std::string& message,
                     const std::optional<std::string>& value) override {
        // Null for a scene that isn't loaded; the message is then queued without knowing the
        // scene's type, which is why Deliver checks it again.
        const Ref<SceneBase> target = scenes_ ? scenes_->GetSceneObject(scene) : nullptr;
        auto* location = dynamic_cast<LocationScene*>(target.Get());
        if (target && !location) return ComplainAbout(scene);
        if (location && location->Active()) return location->OnMessage(message, value);
        // Must be computed before waiting_[scene], which creates the entry. Find also loads
        // messages stored earlier, so the new one is appended to them. The first message for a
        // scene is inserted, the second finds the entry and updates.
        const bool isKnown = Find(scene) != nullptr;
        Messages& waiting = waiting_[scene];
        waiting.push_back({message, value});
        Store(isKnown ? "SceneMessagesUpdate" : "SceneMessagesInsert", scene, ToText(waiting));
    }

    void CancelMessage(const std::string& scene, const std::string& message, bool deleteAll) override {
        Messages* waiting = Find(scene);
        if (!waiting) return;
        const size_t before = waiting->size();
        // Goes from the newest to the oldest and, without deleteAll, stops once the size has
        // changed. Cancelling "a" in [a, b, a] leaves [a, b]; with deleteAll it leaves [b]. Going
        // backwards keeps the remaining indexes valid after an erase.
        for (size_t i = before; i-- > 0 && (deleteAll || waiting->size() == before);) {
            if ((*waiting)[i].name == message) waiting->erase(waiting->begin() + static_cast<ptrdiff_t>(i));
        }
        if (waiting->size() != before) Store("SceneMessagesUpdate", scene, ToText(*waiting));
    }

    void CancelMessages(const std::string& scene) override {
        // The list is emptied but its entry stays, so the next SendMessage updates the row instead
        // of inserting a second one.
        if (Messages* waiting = Find(scene)) waiting->clear();
        Store("SceneMessagesUpdate", scene, "");
    }

  private:
    static void ComplainAbout(const std::string& scene) {
        LogError("LocationMessageDispatcher: Couldn't send message to scene '{}' because it isn't a LocationScene!",
                 scene);
    }
    static void Store(const char* query, const std::string& scene, const std::string& text) {
        DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery(query, scene, text));
    }

    // Returns null if no message was ever stored for that scene.
    Messages* Find(const std::string& scene) {
        // A scene with a row is read from the database once; one without is queried again at each
        // call, as its absence isn't remembered.
        if (const auto found = waiting_.find(scene); found != waiting_.end()) return &found->second;
        const auto text =
            DataRequesterLocal::Connection().Read<std::string>(QueriesHolder::GetQuery("SceneMessagesGet", scene));
        // Empty text isn't treated as absent: it gives an empty list, and the scene counts as
        // known.
        if (!text || !*text) return nullptr;
        Messages& waiting = waiting_[scene];
        try {
            // If this throws, the entry stays as an empty list, and the next Store for the scene
            // replaces the unreadable text.
            waiting = FromText(**text);
        } catch (const std::exception&) {
            LogError("LocationMessageDispatcher: Couldn't deserialize data for scene '{}'!\n'{}'", scene, **text);
        }
        return &waiting;
    }

    void Deliver(const Ref<SceneBase>& scene) {
        if (!scene || !scene->Active()) return;
        const std::string name = scene->SceneName();
        const Messages* waiting = Find(name);
        if (!waiting) return;
        // Because of the copy, a message that a handler cancels is still delivered in this round.
        const Messages messages = *waiting;                     // copied, since a handler may send further messages
        db::UnitOfWork work(DataRequesterLocal::Connection());  // commits the handlers' changes too
        for (const Message& message : messages) {
            auto* location = dynamic_cast<LocationScene*>(scene.Get());
            if (!location) {
                ComplainAbout(name);
                break;
            }
            location->OnMessage(message.name, message.value);
        }
        // Cleared within the same unit of work, so the removal is committed together with what the
        // handlers changed. If a handler throws, this isn't reached and the messages stay in
        // waiting_.
        CancelMessages(name);
        work.CommitOrRestart();
    }

    Ref<IScenesManager> scenes_;
    // A std::map keeps its elements in place, so a pointer from Find stays valid while queues for
    // other scenes are added.
    std::map<std::string, Messages> waiting_;
};

}  // namespace

std::shared_ptr<ILocationMessageDispatcher> MakeLocationMessageDispatcher(IScenesManager& scenes) {
    return Make<LocationMessageDispatcher>(scenes);
}

}  // namespace DeduzUrazod
