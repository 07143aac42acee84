// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/en.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/en.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/en.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/en.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/en.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/en.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/en.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/en.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/en.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/en.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/en.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/en.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/en.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/en.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/en.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * The English counterpart of the Arabic and German catalogues, with the same keys. It overlaps
 * with `en.desktop.ts`, which reads several of the same JSON files, such as those for alerts,
 * menus and updates, but takes chosen entries under short keys like `alerts`, where this one
 * passes whole files under names like `sharedDesktopAlerts`. A top-level entry renamed in one of
 * those shared files therefore passes through here unnoticed, while `en.desktop.ts` still asks for
 * the old name.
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
