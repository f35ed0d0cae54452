-- The drawer of the greenhouse's bench: whoever finds all that lies in it gets hints for the rest. `this` is its
-- HoLocation.
import("Game", "DeduzUrazod")

function extern_OnActivate() this:ResetState() end

function extern_AllObjectsFound()
    this:Celebrate()
    Container.Get("DeduzUrazod.ILocationMessageDispatcher"):SendMessage("greenhouse", "drawer_searched", nil)
end
