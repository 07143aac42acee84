// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/ar.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/ar.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/ar.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/ar.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/ar.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/ar.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/ar.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/ar.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/ar.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/ar.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/ar.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/ar.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/ar.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/ar.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/ar.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Hands `joinMessages` the whole content of each JSON file under a key that is the import's own
 * name. That name follows the path below `shared`: `desktop/code-settings` becomes
 * `sharedDesktopCodeSettings`, `i18n/texts/menus` becomes `sharedI18nTextsMenus`. Because the keys
 * are written in shorthand, renaming an import also renames its key. The German and English
 * catalogues beside this one pass the same fifteen keys, so a group added to one language alone
 * would set them apart. A change made by hand lasts only until the generating command writes the
 * file again.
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
