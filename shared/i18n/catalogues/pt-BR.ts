// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/pt-BR.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/pt-BR.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/pt-BR.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/pt-BR.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/pt-BR.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/pt-BR.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/pt-BR.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/pt-BR.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/pt-BR.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/pt-BR.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/pt-BR.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/pt-BR.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/pt-BR.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/pt-BR.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/pt-BR.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Serves as the one Portuguese catalogue: getNormalizedLocale compares just the part before the
 * hyphen, so "pt_PT.UTF-8" becomes "pt" and leads to pt-BR. The loader is stricter than that.
 * createLoadTranslations looks for an entry with exactly the name it is given, so "pt" or "pt-br"
 * finds none and yields the English texts without an error. A tag from the system or a browser
 * therefore has to pass through getNormalizedLocale before it is used to load this tree. Texts
 * missing here are filled from English after loading.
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
