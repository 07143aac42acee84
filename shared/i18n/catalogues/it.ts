// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/it.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/it.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/it.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/it.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/it.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/it.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/it.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/it.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/it.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/it.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/it.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/it.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/it.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/it.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/it.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Holds just what the Italian files contain; nothing is filled in at this point. A key that they
 * lack is simply absent from the joined tree, and the English text takes its place later, when
 * createLoadTranslations merges this tree over the English one. That works because mergeMessages
 * walks the keys of the translation and leaves the other English keys as they are. An empty string
 * is not a gap in this sense: it is a value like any other, so it replaces the English text and
 * shows as nothing.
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
