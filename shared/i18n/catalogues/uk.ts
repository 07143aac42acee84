// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/uk.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/uk.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/uk.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/uk.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/uk.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/uk.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/uk.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/uk.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/uk.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/uk.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/uk.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/uk.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/uk.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/uk.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/uk.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Builds the Ukrainian tree once, when the module is evaluated, and whoever imports it shares that
 * one object. mergeMessages copies the level it works on, so joining does not change the imported
 * JSON objects. The copy is not deep, though: a group that occurs in one file alone is placed in
 * the result as it is, and writing to it would also change the imported object. The tree is
 * therefore for reading, as the readonly index of Messages says; changes are made by merging into
 * a new tree.
 */
export default joinMessages({
  sharedDesktopAccount,
  sharedDesktopAlerts,
  sharedDesktopCodeSettings,
  sharedDesktopDictation,
  sharedDesktopFindBar,
  sharedDesktopKeybindings,
  sharedDesktopModulesBrowser,
  sharedDesktopNotifications,
  sharedDesktopRecording,
  sharedDesktopShell,
  sharedDesktopUpdates,
  sharedI18nTextsCode,
  sharedI18nTextsDesignSystem,
  sharedI18nTextsFolderAccess,
  sharedI18nTextsMenus
})
