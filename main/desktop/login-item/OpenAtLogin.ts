import { Context } from "effect"
import type { LoginItem, LoginItemSettings } from "#desktop-shell"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { LinuxDesktopEntryOptions } from "../linux-desktop/index.ts"
import { AUTOSTART_ARG, isOpenAtLoginEnabled } from "../shell/index.ts"
import {
  linuxAutostartEntryPath,
  readAutostart,
  removeLinuxAutostartEntry,
  resolveLinuxLaunchPath,
  writeLinuxAutostartEntry
} from "./linuxAutostart.ts"

const logger = getLogger("open-at-login")

export interface OpenAtLoginParts {
  readonly install: LinuxDesktopEntryOptions
  readonly settings: SettingsStore
  readonly loginItem: LoginItem
  /** Before that nobody wants an app to start by itself. */
  readonly isOnboarded: () => boolean
}

/** Whether the app starts when its user logs in: their choice, and what the system makes of it. */
export class OpenAtLogin extends Context.Service<OpenAtLogin, ReturnType<typeof makeOpenAtLogin>>()(
  "login-item/OpenAtLogin"
) {}

/**
 * The user can also switch it off in the system's own settings. So the stored choice follows the
 * system wherever that can be read.
 */
export function makeOpenAtLogin({ install, settings, loginItem, isOnboarded }: OpenAtLoginParts) {
  const { platform, isPackaged, productName } = install
  const isLinux = platform === "linux"
  const entryPath = linuxAutostartEntryPath(install)
  const canOpenAtLogin = isLinux || loginItem.status() !== "unsupported"
  const isRegistered = () => isPackaged && canOpenAtLogin && isOnboarded()

  function readSystemOpenAtLogin(): boolean | null {
    if (isLinux) return readAutostart(entryPath)
    const status = platform === "darwin" ? loginItem.status() : null
    if (status === "enabled") return true
    return status === "not-registered" ? false : null
  }

  function setLoginItem(item: LoginItemSettings): void {
    if (!isLinux) loginItem.set(item)
    else if (item.openAtLogin) {
      const launchPath = resolveLinuxLaunchPath(install)
      if (launchPath) writeLinuxAutostartEntry(entryPath, launchPath, productName)
      else logger.warn("No AppImage path to open at login")
    } else removeLinuxAutostartEntry(entryPath)
  }

  /** Brings the system to the stored choice, however often it is called. */
  function syncOpenAtLoginFromStore(): void {
    const openAtLogin = isRegistered() && isOpenAtLoginEnabled(settings)
    setLoginItem(platform === "win32" ? { openAtLogin, args: [AUTOSTART_ARG] } : { openAtLogin })
  }

  function adoptOpenAtLoginFromSystemSettings(): void {
    if (!isRegistered()) return
    const isOn = readSystemOpenAtLogin()
    if (isOn === null || isOn === isOpenAtLoginEnabled(settings)) return
    settings.setSetting("openAtLogin", isOn)
    logger.info(`Open at login set to ${isOn} in system settings`)
  }

  /** For an update that gives the AppImage another name. */
  function followAppImageRenameForOpenAtLogin(newAppImagePath: string): void {
    if (!isLinux || !isPackaged || install.installer !== "linux-appimage") return
    const env = { ...install.env, APPIMAGE: newAppImagePath }
    const launchPath = resolveLinuxLaunchPath({ ...install, env })
    if (launchPath && readSystemOpenAtLogin()) {
      writeLinuxAutostartEntry(entryPath, launchPath, productName)
    }
  }

  function getOpenAtLogin(): boolean {
    if (isLinux) adoptOpenAtLoginFromSystemSettings()
    return isOpenAtLoginEnabled(settings)
  }

  /** Throws when the system did not take it; the choice is then what it was. */
  function setOpenAtLogin(enabled: unknown): void {
    if (typeof enabled !== "boolean") {
      logger.error("enabled must be a boolean")
      return
    }
    const previous = isOpenAtLoginEnabled(settings)
    settings.setSetting("openAtLogin", enabled)
    syncOpenAtLoginFromStore()
    logger.debug(`Open at login: ${enabled}`)
    if (!isLinux || !isRegistered() || readSystemOpenAtLogin() === enabled) return
    settings.setSetting("openAtLogin", previous)
    logger.warn(`Open at login could not be set to ${enabled}`)
    throw new Error("The OS did not apply open at login")
  }

  return {
    getOpenAtLogin,
    setOpenAtLogin,
    syncOpenAtLoginFromStore,
    adoptOpenAtLoginFromSystemSettings,
    followAppImageRenameForOpenAtLogin
  }
}
