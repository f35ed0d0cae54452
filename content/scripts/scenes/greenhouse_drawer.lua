-- The drawer of the greenhouse's workbench: finding everything in it earns a hint for the main search. `this` is the
-- HoLocation.
import("Game", "DeduzUrazod")

function extern_OnActivate() this:ResetState() end

function extern_AllObjectsFound()
    this:Celebrate()
    Container.Get("DeduzUrazod.ILocationMessageDispatcher"):SendMessage("greenhouse", "drawer_searched", nil)
end
