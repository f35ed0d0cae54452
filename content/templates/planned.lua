-- Classes that screens name already and that the program doesn't have yet: full name, base, fields with their kinds ("?": may
-- stay empty). Templates are checked against them, but they are left out of what is built. Once the program describes a
-- class, the build asks to take it out of here.
local window = "Game.Windows.Planned"

return {
    { window, "Text titleText?, Button btnClose?, Button btnOk?, Button btnCancel?" },
    { "Game.Windows.Win1BtnDlg", "Text msgText", base = window },
    { "Game.Windows.Win2BtnDlg", "Text msgText", base = window },
    { "Game.Windows.WinBuyEnergy", "Button btnBuy, Text purchaseAmount, Object currencyIcon, Button btnAds, Text adPurchaseAmount", base = window },
    { "Game.Windows.WinInventory", "Object rowPrefab, ScrollView scrollView", base = window },
    { "Game.Windows.WinItemInformation", [[Object itemsContainer, Object itemInfoPrefab, Object emitterItemPrefab, Text footerCaption,
        Grid emittersContainer, LayoutItem emittersContainerLayout?, Object footerRt, Object emittersChainPanel?, Image[] emittersChain,
        Object boosterPanelRt?, Text boosterDesc?, Object extraSpaceRt?, Object extraSpaceExRt?]], base = window },
    { "Game.Windows.WinSettings", [[Toggle tglSound, Toggle tglMusic, Toggle tglVibration, Button btnTerms, Button btnPolicy, Button btnLogIn,
        Button btnLogOut, Image btnLogOutIcon, Button btnChangeName, Button btnResetGame, Text gameVersion, Text playerId, Button btnCopyId]],
        base = window },

    { "Game.MergeGames.CellBack", "Image image" },
}
