// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/fr.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/fr.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/fr.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/fr.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/fr.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/fr.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/fr.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/fr.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/fr.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/fr.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/fr.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/fr.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/fr.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/fr.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/fr.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Joins the French texts section by section. Where two files have a group at the same key,
 * mergeMessages goes down into both and keeps what either holds: { menu: { quit: "Quitter" } }
 * followed by { menu: { hide: "Masquer" } } gives one menu with quit and hide. Several subjects
 * may therefore add to one section without erasing each other, as long as their keys differ inside
 * it. The joined tree is what the fr entry in translations.ts hands to createLoadTranslations,
 * which lays it over the English texts.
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
