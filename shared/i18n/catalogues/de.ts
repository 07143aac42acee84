// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/de.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/de.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/de.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/de.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/de.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/de.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/de.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/de.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/de.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/de.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/de.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/de.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/de.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/de.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/de.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * The same fifteen groups in the same order as the Arabic and English catalogues, with only the
 * language in the JSON paths differing. Eleven come from folders under `shared/desktop`, four from
 * `shared/i18n/texts`. Each file's default import is its whole parsed content, so nothing is
 * picked out here: a text added to one of these JSON files reaches `joinMessages` without a change
 * to this list, whereas a new folder needs both an import and a key.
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
