// Written by `npm run generate`.
import sharedDesktopAccount from "../../desktop/account/ko.json" with { type: "json" }
import sharedDesktopAlerts from "../../desktop/alerts/ko.json" with { type: "json" }
import sharedDesktopCodeSettings from "../../desktop/code-settings/ko.json" with { type: "json" }
import sharedDesktopDictation from "../../desktop/dictation/ko.json" with { type: "json" }
import sharedDesktopFindBar from "../../desktop/find-bar/ko.json" with { type: "json" }
import sharedDesktopKeybindings from "../../desktop/keybindings/ko.json" with { type: "json" }
import sharedDesktopModulesBrowser from "../../desktop/modules/browser/ko.json" with { type: "json" }
import sharedDesktopNotifications from "../../desktop/notifications/ko.json" with { type: "json" }
import sharedDesktopRecording from "../../desktop/recording/ko.json" with { type: "json" }
import sharedDesktopShell from "../../desktop/shell/ko.json" with { type: "json" }
import sharedDesktopUpdates from "../../desktop/updates/ko.json" with { type: "json" }
import sharedI18nTextsCode from "../texts/code/ko.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "../texts/design-system/ko.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "../texts/folder-access/ko.json" with { type: "json" }
import sharedI18nTextsMenus from "../texts/menus/ko.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Joins the Korean texts, for which a key should be either a text or a group in whichever files
 * use it. mergeMessages goes deeper only when both sides are groups; otherwise the later value
 * replaces the earlier one whole. With { tray: "A" } first and { tray: { open: "B" } } after it,
 * the text "A" is gone; in the opposite order the group is lost together with everything in it. No
 * error is raised at run time in either case, so a clash shows up only as missing texts.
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
