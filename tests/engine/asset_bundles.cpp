/*
 * Runs a table of Lua steps against the bundle manager and checks after each one how many bundles
 * are open and what was logged. The steps share one Lua state and one manager, so variables and
 * reference counts carry over and the order of the steps matters. After each step garbage is
 * collected, loads are finished and unused packs are closed, so that the count shows what is still
 * in use.
 */
#include "engine/extras/media/asset_bundles.h"

#include <doctest/doctest.h>

#include "platform/lua/state.h"
#include "platform/types/describe.h"
#include "tests/bundles.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

TEST_CASE_FIXTURE(Bundles, "scripts share bundles and their assets, which are closed after the last use") {
    Open();
    DescribeTypes({DescribeBase, DescribeLua, AssetBundlesManager::Describe});
    const auto manager = Make<AssetBundlesManager>(content);
    const auto one = Make<Owner>(), other = Make<Owner>();
    LuaState script("bundles");
    script.Set("bundles", manager);
    script.Set("one", one);
    script.Set("other", other);

    const struct {
        // May return a condition that must hold. Names without local are globals, which later
        // steps use again.
        std::string code;
        // a.bundle brings two dependencies, hence 3. Loading it again raises its count to 2, so
        // the first Release leaves 3 open and the second closes all of them. d.bundle stands alone
        // and counts as 1; with automatic unloading off it stays open after its Release until both
        // owners have switched unloading on.
        size_t open;        // bundles that are open afterwards
        std::string error;  // what is logged
    } steps[] = {
        // Dependencies are open as long as the bundle that needs them.
        {"a = bundles:LoadBundleByName 'a.bundle'", 3, ""},
        {"again = bundles:LoadBundleByAssetPath 'Assets/a' return again == a and a.RefsCount == 2", 3, ""},
        {"return bundles:GetBundleNameByPath 'Assets/a' == 'a.bundle' and not bundles:GetBundleNameByPath 'x'", 3, ""},
        {"a:Release()", 3, ""},
        {"a:Release()", 0, ""},
        {"return not a:Load()", 0, "ManagedAssetBundle: Bundle 'a.bundle' was destroyed!"},
        {"return not a:LoadAsset 'Assets/a'", 0, "ManagedAssetBundle: Bundle 'a.bundle' is not loaded!"},

        // All recipients that have switched automatic unloading off must switch it on again.
        {"bundles:SetAutoUnloadBundlesFlag(one, false) bundles:SetAutoUnloadBundlesFlag(other, false)", 0, ""},
        {"bundles:LoadBundleByName('d.bundle'):Release()", 1, ""},
        {"bundles:SetAutoUnloadBundlesFlag(one, true)", 1, ""},
        {"bundles:SetAutoUnloadBundlesFlag(other, true)", 0, ""},

        // An asset is loaded once for all its holders.
        {"d = bundles:LoadResource 'Assets/d' return #d.Resource == 100000", 1, ""},
        {"return bundles:LoadResource 'assets/D' == d and d.RefCounter == 2", 1, ""},
        {"d:Release() return d.Resource ~= nil", 1, ""},
        {"d:Release() return not d.Resource", 0, ""},
        {"d:Get() d:Release() d:Dispose() return not d.Resource", 0, ""},
        {"d = bundles:LoadResource 'Assets/d' d:Get() d:Dispose() return not d.Resource", 0, ""},
        {"return not bundles:LoadResource 'Assets/missing_d' and not bundles:LoadResource 'Assets/unknown'", 0, ""},

        // An asynchronous load is awaited by others, but not by a synchronous one.
        {"for i = 1, 2 do bundles:LoadResourceAsync('Assets/d', function(it) d = it end) end", 1,
         "ManagedAssetBundle: Bundle 'd.bundle' is loading now. Waiting for end of load.."},
        {"d:Release() return d.RefCounter == 1", 1, ""},
        {"d:Release()", 0, ""},
        {"bundles:LoadBundleByNameAsync('d.bundle', function(it) d = it end) return not bundles:LoadBundleByName "
         "'d.bundle'",
         1, "ManagedAssetBundle: Bundle 'd.bundle' is loading now!"},
        {"bundles:UnloadAllOpenedBundles()", 0, ""},
        {"bundles:LoadBundleByNameAsync('d.bundle', function(it) d = it end) bundles:UnloadAllOpenedBundles()", 0,
         "ManagedAssetBundle: Bundle 'd.bundle' was destroyed!"},
        {"return not d", 0, ""},
        {"bundles:LoadBundleByName('d.bundle'):LoadAssetAsync('Assets/d', function(it) bytes = it end)", 1, ""},
        {"bundles:UnloadAllOpenedBundles(true) return #bytes == 100000", 0, ""},

        {"bundles:LoadResource 'Assets/d'", 1, ""},
        {"bundles:UnloadAllOpenedBundles()", 0,
         "AssetBundleResource: Finalizer: Resource 'Assets/d' with 1 refs is not unloaded!"},
        {"return not bundles:LoadBundleByName 'f.bundle'", 0,
         "AssetBundlesManager: Can't resolve actual path for 'f.bundle' bundle!"},
        {"return not bundles:LoadBundleByName 'e.bundle'", 0,
         "ManagedAssetBundle: Can't load asset bundle at path 'e.bundle'!"},
        {"bundles:LoadSceneBundleAsync 'Assets/d.scene'", 1, ""},
        {"bundles:UnloadSceneBundleBySceneName 'hall'", 1, "Can't get path for scene name 'hall'"},
        {"bundles:UnloadSceneBundleBySceneName 'd'", 0, ""},
    };
    for (const auto& [code, open, error] : steps) {
        CAPTURE(code);
        // New for each step, so that an error is charged to the step that caused it.
        const Errors errors;
        const std::vector<Value> results = script.Run(code, "step");
        // No result passes too, for steps that are judged by the count and the log alone.
        CHECK((results.empty() || results[0].To<bool>()));
        // The script may have dropped its last reference to an object, which has to take effect
        // before the bundles are counted.
        script.CollectGarbage();
        // Waiting ends the background work, and the frame after it lets callbacks run, whose
        // errors still belong to this step.
        for (int i = 0; i < 3; ++i) {  // whoever waits for another load looks for its end in each frame
            WaitForThreads();
            RunFrame();
        }
        content.CloseUnused();
        CHECK(content.OpenPacks() == open);
        // All lines are compared as one text, so an additional error fails the step too.
        CHECK(fmt::format("{}", fmt::join(errors.lines, "\n")) == error);
    }
}
