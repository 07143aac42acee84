// Written by `npm run generate`.
import * as account from "../../desktop/account/en.json"
import * as alerts from "../../desktop/alerts/en.json"
import * as code from "../texts/code/en.json"
import * as designSystem from "../texts/design-system/en.json"
import * as keybindings from "../../desktop/keybindings/en.json"
import * as menus from "../texts/menus/en.json"
import * as notifications from "../../desktop/notifications/en.json"
import * as permissions from "../texts/permissions/en.json"
import * as settings from "../texts/settings/en.json"
import * as shell from "../../desktop/shell/en.json"
import * as updates from "../../desktop/updates/en.json"
import { joinMessages } from "../messages.ts"

/**
 * Unlike the other catalogues, this one picks single top-level entries out of each JSON file, so
 * an entry added to a file stays out until it is named here. The outer keys matter: `menu` comes
 * from both `menus` and `updates`, and `settings` from both `settings` and `updates`, and only the
 * group tells them apart in what is passed on. Groups such as `code` and `permissions` are read
 * from `shared/i18n/texts`, others such as `shell` from `shared/desktop`.
 */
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
