-- How the game writes durations, in the player's language.
import("Game", "DeduzUrazod")
local function Texts(...)
    local texts = {}
    for i, key in ipairs { ... } do texts[i] = LocaleManager.Instance:GetString("common", key) end
    return texts
end
local full, short = table.unpack(Texts("TIME_HH_MM_SS", "TIME_MM_SS"))
TimeTools.Initialize(full, short, {
    Texts("TIME_D_H_M_S", "TIME_D_H_M", "TIME_D_H", "TIME_D"),
    Texts("TIME_H_M_S", "TIME_H_M", "TIME_H"),
    Texts("TIME_M_S", "TIME_M"),
    Texts("TIME_S"),
})
