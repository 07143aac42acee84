// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/pl.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/pl.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/pl.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/pl.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/pl.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/pl.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/pl.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/pl.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/pl.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/pl.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/pl.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/pl.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/pl.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/pl.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/pl.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Gives the Polish tree a type as well as a value. joinMessages returns Joined over the types of
 * the parts, which turns their union into an intersection, so the compiler knows the sections of
 * all the JSON files on this one object. The merge itself yields plain Messages, and a cast
 * supplies the narrower type; nothing compares the two at run time. The detail ends at
 * translations.ts, where the loader is declared to return a promise of Messages and the single
 * keys are no longer known to the compiler.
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
