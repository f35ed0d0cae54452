/*
 * Runs script actions that must survive a restart, and keeps a row for each in the database. An
 * action either calls a Lua function, which happens when it completes, or sets a Lua variable,
 * which happens at the start and leaves it pending until a script finishes it by its tag. Worker
 * starts actions, stores them, and holds the pending setters in recoverable_. After a restart,
 * RestorePendingActions rebuilds actions from their rows, then completes the calls and repeats the
 * settings.
 */
#include "engine/application/journal.h"

#include "engine/core/container.h"
#include "engine/core/run_end.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_app_script.h"
#include "engine/scripting/params_text.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::Actions {

// An action's arguments: the scene (none for the application script), the name of the function or variable, the value.
struct StoredAction::Kind {
    // Serves both as the class name for scripts and as the name stored in the database. Changing
    // it would leave existing rows without a matching kind.
    const char* type;
    // isSet separates setters from calls, and isOfScene tells whether the arguments begin with a
    // scene, making three instead of two.
    bool isSet, isOfScene;
    // Gives the part after the last dot, such as ActionCallAppLuaFunc. The name must contain a
    // dot.
    const char* ShortName() const { return std::strrchr(type, '.') + 1; }
};

namespace {

// The position in this array is the template argument of ActionOf and DescribeAction below.
constexpr StoredAction::Kind kinds[] = {
    {"DeduzUrazod.Actions.Classes.ActionCallAppLuaFunc", false, false},
    {"DeduzUrazod.Actions.Classes.ActionCallLocationLuaFunc", false, true},
    {"DeduzUrazod.Actions.Classes.ActionCallSceneLuaFunc", false, true},
    {"DeduzUrazod.Actions.Classes.ActionSetLocationLuaValue", true, true},
    {"DeduzUrazod.Actions.Classes.ActionSetSceneLuaValue", true, true},
};

std::shared_ptr<Worker>& TheWorker() {
    // The pointer itself is never deleted, so it stays usable during the destruction of other
    // static objects. DestroyObject only empties it.
    static auto& worker = *new std::shared_ptr<Worker>;
    return worker;
}
const AtRunEnd cleanup(RunEnd::BeforeServices, &Worker::DestroyObject);

// Returns null if no such scene is loaded, if it isn't a LocationScene, or if it has no Lua
// object. A non-null result therefore has a LuaObject.
LuaScriptHelper* ScriptOfScene(const std::string& scene) {
    const auto scenes = Container::Get<IScenesManager>();
    auto* location = dynamic_cast<LocationScene*>(scenes->GetSceneObject(scene).Get());
    return location && location->Script().LuaObject ? &location->Script() : nullptr;
}

// Stores the number of the state. Renumbering ActionState would change the meaning of existing
// rows, and Pending() searches for the number 2 literally.
void SetState(int64_t id, ActionState state) {
    DataRequesterLocal::ExecuteQuery({"UPDATE u_actions SET state={1} WHERE id={0}", id, static_cast<int>(state)});
}

}  // namespace

// --- Actions

bool StoredAction::Run() const {
    const std::string scene = kind_.isOfScene ? arguments_[0].To<std::string>() : "";
    // Counting from the end suits both layouts: the name is at index 1 in {scene, name, value} and
    // at index 0 in {name, value}.
    const std::string name = arguments_[arguments_.size() - 2].To<std::string>();
    const Value& value = arguments_.back();
    LuaScriptHelper* script = kind_.isOfScene ? ScriptOfScene(scene) : LuaAppScriptReflection::Helper();
    if (!script && kind_.isOfScene) {
        const bool isOfLocation = std::string_view(kind_.type).contains("Location");
        LogError("{}: There is no loaded scene with name '{}'{}!", kind_.ShortName(), scene,
                 isOfLocation ? "" : " (or scene has no Lua)");
        return false;
    }
    if (script && script->LuaObject && kind_.isSet) {
        script->LuaObject->Set(name, value);
        return true;
    }
    // Also fails if the application script doesn't exist; that case isn't caught above and ends in
    // the message below.
    if (script && script->CallFunction(std::string_view(name), value)) return true;
    const std::string where = kind_.isOfScene ? fmt::format("scene '{}'", scene) : "application script";
    LogError("{}: There is no '{}' function in the {}!", kind_.ShortName(), name, where);
    return false;
}

void StoredAction::Start() {
    state_ = ActionState::Pending;
    Execute();
}

// Only setters act here. If one succeeds it stays pending, and if it fails it ends at once. Calls
// wait for Complete().
void StoredAction::Execute() {
    if (kind_.isSet && !Run()) End(ActionState::Failed);
}

// Stores the effect of the call and the completion of the action in one transaction.
void StoredAction::Complete() {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // A setter has already done its work in Execute(), so Run() is skipped for it and called only
    // for the other kinds.
    End(kind_.isSet || Run() ? ActionState::Completed : ActionState::Failed);
    work.CommitOrRestart();
}

void StoredAction::End(ActionState state) {
    state_ = state;
    // An id of 0 means that there is no row yet. This happens when a setter fails during Start(),
    // before StartActionLua stores it; the row is then inserted with the final state.
    if (id_ != 0) SetState(id_, state);
    // This may release the last shared pointer to the action, while the next line still uses it.
    // Callers must hold one of their own until End() returns.
    if (kind_.isSet && Worker::Instance()) Worker::Instance()->recoverable_.erase(tag_);
    onFinish_.Invoke(this);
}

bool StoredAction::IsRecoverable() const { return kind_.isSet; }

// --- The journal

void Worker::Initialize() {
    // A second call keeps the existing worker, along with its pending setters.
    if (TheWorker()) return LogError("Worker class already initialized!");
    TheWorker() = Make<Worker>();
}
Worker* Worker::Instance() { return TheWorker().get(); }
void Worker::DestroyObject() { TheWorker().reset(); }

// Returns false only when a setter's tag is already taken. True means that the action was started,
// even if it has failed by then.
bool Worker::StartActionLua(const std::shared_ptr<StoredAction>& action, const Action<>& onFinish) {
    const auto& kind = action->kind_;
    if (kind.isSet && recoverable_.contains(action->Tag())) {
        LogError("Worker: Couldn't start recoverable action '{}' with tag '{}' because it's already has an instance!",
                 kind.ShortName(), action->Tag());
        return false;
    }
    // Added before Start(), or the script wouldn't hear of a setter that fails immediately.
    if (onFinish) action->onFinish_.AddListener([onFinish](const Ref<StoredAction>&) { onFinish(); });
    action->Start();
    // Stored after the start, so that the row has the resulting state. Arguments that can't be
    // serialized leave the action without a row: it works in this run but can't be restored later.
    if (const auto arguments = ParamsSerializer::Serialize(action->arguments_)) Store(*action, *arguments);
    if (kind.isSet && action->State() == ActionState::Pending) recoverable_[action->Tag()] = action;
    return true;
}

void Worker::Store(StoredAction& action, const std::string& arguments) {
    auto& connection = DataRequesterLocal::Connection();
    // One transaction covers the names and the row that refers to them. A name that already exists
    // is ignored on insertion, so its id is looked up by the SELECT and not taken from the last
    // insertion.
    db::UnitOfWork work(connection);
    (void)connection.Run({"INSERT OR IGNORE INTO u_actions_h(name) VALUES({0})", action.kind_.type});
    (void)connection.Run({"INSERT OR IGNORE INTO u_actions_t(name) VALUES({0})", action.Tag()});
    (void)connection.Run(
        {"INSERT INTO u_actions(name_id, tag_id, state, args) SELECT h.id, t.id, {2}, {3} "
         "FROM u_actions_h h, u_actions_t t WHERE h.name={0} AND t.name={1}",
         action.kind_.type, action.Tag(), static_cast<int>(action.State()), arguments});
    // Must directly follow the insertion into u_actions, since another insertion would change the
    // last id.
    action.id_ = connection.LastId();
    work.CommitOrRestart();
}

bool Worker::FinishRecoverableAction(const std::string& tag) {
    const auto found = recoverable_.find(tag);
    if (found == recoverable_.end()) {
        LogError("Worker: There is no recoverable action with tag '{}'!", tag);
        return false;
    }
    // Copies the pointer, because Complete() erases the map entry and could otherwise destroy the
    // action in the middle of its own method.
    const std::shared_ptr<StoredAction> action = found->second;
    action->Complete();
    return true;
}

// Rows that can't be read are marked as failed and skipped.
std::vector<std::shared_ptr<StoredAction>> Worker::Pending(QueryType type, const std::string& filter) {
    struct Row {
        int64_t id;
        std::string type, tag, arguments;
    };
    // All rows are collected before any is handled, so the table isn't updated while it is still
    // being read.
    std::vector<Row> rows;
    // The type selects an exact tag, the beginning of a tag, or the name of the kind. As a
    // beginning, "quest_" matches "quest_7", whose first 6 characters are equal; the underscore
    // has no special meaning, as it would with LIKE. Sorting by id keeps the order in which the
    // rows were stored.
    const db::Query query(
        "SELECT a.id, h.name, t.name, a.args FROM u_actions a JOIN u_actions_h h ON h.id=a.name_id "
        "JOIN u_actions_t t ON t.id=a.tag_id WHERE a.state=2 AND CASE {0} WHEN 0 THEN t.name={1} "
        "WHEN 1 THEN substr(t.name, 1, length({1}))={1} ELSE h.name={1} END ORDER BY a.id",
        static_cast<int>(type), filter);
    (void)DataRequesterLocal::Connection().Read(query, [&](const db::Row& row) {
        rows.push_back({row.Integer(0), std::string(row.Text(1)), std::string(row.Text(2)), std::string(row.Text(3))});
    });
    std::vector<std::shared_ptr<StoredAction>> actions;
    for (const Row& row : rows) {
        const auto* kind = std::ranges::find(kinds, row.type, &StoredAction::Kind::type);
        if (kind == std::end(kinds)) LogError("Worker: Can't get type '{}' for action instantiation.", row.type);
        auto arguments = kind == std::end(kinds) ? std::nullopt : ParamsSerializer::Deserialize(row.arguments);
        // An unknown kind has no arguments, so the first test also protects the access to kind.
        // The count must be exact, because Run() indexes the arguments without checking.
        if (!arguments || arguments->size() != (kind->isOfScene ? 3 : 2)) {
            SetState(row.id, ActionState::Failed);
            continue;
        }
        actions.push_back(Make<StoredAction>(*kind, row.tag, *std::move(arguments)));
        // Set directly and not through Start(), which would already execute a setter. The known id
        // makes later changes of state reach the same row.
        actions.back()->id_ = row.id;
        actions.back()->state_ = ActionState::Pending;
    }
    return actions;
}

void Worker::RestorePendingActions(QueryType type, const std::string& filter) {
    const auto actions = Pending(type, filter);
    for (const auto& action : actions) {
        if (!action->kind_.isSet) {
            action->Complete();
        } else {
            // Registered before it is executed, so that End() can remove it again if the setting
            // fails. The value is set anew because the variable of the earlier run is gone.
            recoverable_.try_emplace(action->Tag(), action);
            action->Execute();
        }
    }
    if (!actions.empty()) LogInfo("Worker: Finished {} pending actions with tag \"{}\".", actions.size(), filter);
}

void Worker::CancelPendingActions(QueryType type, const std::string& filter) {
    // Pending() has its side effect here too: unreadable rows become failed, not canceled, and
    // aren't counted in the message.
    const auto actions = Pending(type, filter);
    for (const auto& action : actions) action->Cancel();
    if (!actions.empty()) LogInfo("Worker: Canceled {} pending actions with tag \"{}\".", actions.size(), filter);
}

// --- For scripts

namespace {

// One class per kind, so that scripts can create each by its own name.
template <int kind>
struct ActionOf final : StoredAction {
    ActionOf(std::string tag, std::string name, Value value)
        : StoredAction(kinds[kind], std::move(tag), {std::move(name), std::move(value)}) {}
    ActionOf(std::string tag, std::string scene, std::string name, Value value)
        : StoredAction(kinds[kind], std::move(tag), {std::move(scene), std::move(name), std::move(value)}) {}
};

// Offers only the constructor that fits the kind: tag, name and value for the application script,
// with the scene after the tag for the others. Objects made by scripts thus have the number of
// arguments that Pending() expects.
template <int kind>
void DescribeAction() {
    Class<ActionOf<kind>> c(kinds[kind].type);
    c.template bases<StoredAction>();
    if constexpr (kinds[kind].isOfScene)
        c.template constructor<std::string, std::string, std::string, Value>();
    else
        c.template constructor<std::string, std::string, Value>();
}

// Fixes the query type at compile time, so that scripts pass just the filter and each way of
// searching has its own method name.
template <void (Worker::*work)(Worker::QueryType, const std::string&), Worker::QueryType type>
void With(Worker& worker, const std::string& filter) {
    (worker.*work)(type, filter);
}

}  // namespace

void Worker::Describe() {
    Enumeration<ActionState> state("DeduzUrazod.Actions.ActionState");
    state.value("None", ActionState::None);
    state.value("Started", ActionState::Started);
    state.value("Pending", ActionState::Pending);
    state.value("Completed", ActionState::Completed);
    state.value("Failed", ActionState::Failed);
    state.value("Canceled", ActionState::Canceled);

    Class<StoredAction> action("DeduzUrazod.Actions.IAction");
    action.property("Tag", &StoredAction::Tag);
    action.property("State", &StoredAction::State);
    action.property("OnFinish", &StoredAction::OnFinish);
    action.property("Id", &StoredAction::Id);
    action.property("IsInstant", +[](const StoredAction&) { return false; });
    action.property("IsSerializable", +[](const StoredAction&) { return true; });
    action.property("IsRecoverable", &StoredAction::IsRecoverable);
    // Arguments that can't be serialized appear as an empty text.
    action.property("Parameters", +[](const StoredAction& self) {
        return ParamsSerializer::Serialize(self.arguments_).value_or("");
    });
    action.method("Start", &StoredAction::Start);
    action.method("Execute", &StoredAction::Execute);
    action.method("Complete", &StoredAction::Complete);
    action.method("Cancel", &StoredAction::Cancel);
    // One call for each entry of kinds; a new entry needs its own call here before scripts can
    // create it.
    DescribeAction<0>();
    DescribeAction<1>();
    DescribeAction<2>();
    DescribeAction<3>();
    DescribeAction<4>();

    Class<Worker> c("DeduzUrazod.Actions.Worker");
    c.staticMethod("Initialize", &Worker::Initialize);
    c.staticProperty("Instance", &Worker::Instance);
    c.method("StartActionLua", &Worker::StartActionLua);
    c.method("FinishRecoverableAction", &Worker::FinishRecoverableAction);
    c.method("RestorePendingActionsByTag", &With<&Worker::RestorePendingActions, QueryType::Tag>);
    c.method("RestorePendingActionsByTagMask", &With<&Worker::RestorePendingActions, QueryType::TagMask>);
    c.method("RestorePendingActionsByType", &With<&Worker::RestorePendingActions, QueryType::Type>);
    c.method("CancelPendingActionsByTag", &With<&Worker::CancelPendingActions, QueryType::Tag>);
    c.method("CancelPendingActionsByTagMask", &With<&Worker::CancelPendingActions, QueryType::TagMask>);
    c.method("CancelPendingActionsByType", &With<&Worker::CancelPendingActions, QueryType::Type>);
}

}  // namespace DeduzUrazod::Actions
