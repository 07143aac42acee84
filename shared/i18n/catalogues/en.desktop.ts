// Written by `npm run generate`.
import * as account from "../../account/en.json"
import * as alerts from "../../alerts/en.json"
import * as code from "../../code/en.json"
import * as designSystem from "../../design-system/en.json"
import * as keybindings from "../../keybindings/en.json"
import * as menus from "../../menus/en.json"
import * as notifications from "../../notifications/en.json"
import * as permissions from "../../permissions/en.json"
import * as settings from "../../settings/en.json"
import * as shell from "../../shell/en.json"
import * as updates from "../../updates/en.json"
import { joinMessages } from "../messages.ts"

export default joinMessages({
  account: {
    desktopAuth: account.desktopAuth
  },
  alerts: {
    alert: alerts.alert
  },
  code: {
    code: code.code
  },
  designSystem: {
    Ui: designSystem.Ui
  },
  keybindings: {
    Keybindings: keybindings.Keybindings
  },
  menus: {
    menu: menus.menu,
    tray: menus.tray
  },
  notifications: {
    notifications: notifications.notifications
  },
  permissions: {
    moveToApplications: permissions.moveToApplications,
    permissionErrors: permissions.permissionErrors,
    offlineBanner: permissions.offlineBanner
  },
  settings: {
    settings: settings.settings
  },
  shell: {
    windowRecovery: shell.windowRecovery,
    windowHang: shell.windowHang,
    ExternalProtocol: shell.ExternalProtocol
  },
  updates: {
    menu: updates.menu,
    settings: updates.settings,
    autoUpdater: updates.autoUpdater,
    minimumVersion: updates.minimumVersion
  }
})
