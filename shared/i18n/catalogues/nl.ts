// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/nl.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/nl.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/nl.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/nl.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/nl.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/nl.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/nl.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/nl.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/nl.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/nl.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/nl.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/nl.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/nl.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/nl.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/nl.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Runs when translations.ts first imports the Dutch module, since the JSON files above are static
 * imports and are loaded along with it. They stand or fall together: if one of them cannot be
 * loaded, the whole module fails and the promise of the nl entry rejects. createLoadTranslations
 * stores a language only after a successful merge, so such a failure is not remembered there as a
 * result. The tree has to stay the default export, because the loader reads the default property
 * of the imported module.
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
