// Written by `npm run generate`.
import * as sharedDesktopAccount from "../../desktop/account/en.json"
import * as sharedDesktopAlerts from "../../desktop/alerts/en.json"
import * as sharedDesktopKeybindings from "../../desktop/keybindings/en.json"
import * as sharedDesktopNotifications from "../../desktop/notifications/en.json"
import * as sharedDesktopShell from "../../desktop/shell/en.json"
import * as sharedDesktopUpdates from "../../desktop/updates/en.json"
import * as sharedI18nTextsCode from "../texts/code/en.json"
import * as sharedI18nTextsDesignSystem from "../texts/design-system/en.json"
import * as sharedI18nTextsMenus from "../texts/menus/en.json"
import * as sharedI18nTextsPermissions from "../texts/permissions/en.json"
import * as sharedI18nTextsSettings from "../texts/settings/en.json"
import { joinMessages } from "../messages.ts"

export default joinMessages({
  sharedDesktopAccount: {
    desktopAuth: sharedDesktopAccount.desktopAuth
  },
  sharedDesktopAlerts: {
    alert: sharedDesktopAlerts.alert
  },
  sharedDesktopKeybindings: {
    Keybindings: sharedDesktopKeybindings.Keybindings
  },
  sharedDesktopNotifications: {
    notifications: sharedDesktopNotifications.notifications
  },
  sharedDesktopShell: {
    windowRecovery: sharedDesktopShell.windowRecovery,
    windowHang: sharedDesktopShell.windowHang,
    ExternalProtocol: sharedDesktopShell.ExternalProtocol
  },
  sharedDesktopUpdates: {
    menu: sharedDesktopUpdates.menu,
    settings: sharedDesktopUpdates.settings,
    autoUpdater: sharedDesktopUpdates.autoUpdater,
    minimumVersion: sharedDesktopUpdates.minimumVersion
  },
  sharedI18nTextsCode: {
    code: sharedI18nTextsCode.code
  },
  sharedI18nTextsDesignSystem: {
    Ui: sharedI18nTextsDesignSystem.Ui
  },
  sharedI18nTextsMenus: {
    menu: sharedI18nTextsMenus.menu,
    tray: sharedI18nTextsMenus.tray
  },
  sharedI18nTextsPermissions: {
    moveToApplications: sharedI18nTextsPermissions.moveToApplications,
    permissionErrors: sharedI18nTextsPermissions.permissionErrors,
    offlineBanner: sharedI18nTextsPermissions.offlineBanner
  },
  sharedI18nTextsSettings: {
    settings: sharedI18nTextsSettings.settings
  }
})
