// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/es.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/es.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/es.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/es.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/es.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/es.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/es.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/es.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/es.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/es.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/es.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/es.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/es.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/es.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/es.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Folds the Spanish texts into one tree: joinMessages takes the values of this object in the order
 * written and merges them one after another into an empty tree. The property names do not reach
 * the result, so a text is found under the keys inside its JSON file, not under a name such as
 * sharedDesktopAlerts. Order counts where two files hold a text at the same key: the later one
 * wins, so sharedI18nTextsMenus, being last, overrides those before it. The generate script writes
 * this list, so wording is changed in the JSON files.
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
