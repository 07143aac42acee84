import { accessSync, constants, readFileSync, rmSync } from "node:fs"
import { isAbsolute, join } from "node:path"
import { getLogger } from "../../base/telemetry/index.ts"
import type { LinuxDesktopEntryOptions } from "./desktopEntryOptions.ts"
import type { LinuxXdgDataPaths } from "./resolveLinuxXdgDataPaths.ts"

const logger = getLogger("linux-desktop")

/** Whether a package has told the whole system of the app, and the app is still where it says. */
export function systemEntryStartsTheApp(
  desktopName: string,
  systemApplicationsDir: string
): boolean {
  const text = readText(join(systemApplicationsDir, desktopName))
  const path = text === null ? undefined : readLaunchPath(text)
  if (path === undefined || !isAbsolute(path)) return false
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/**
 * Removes what an AppImage told the desktop of itself, once the app runs from somewhere else. True
 * when it did.
 */
export function releaseAppImageDesktopEntrySync(
  { desktopEntryPath }: Pick<LinuxXdgDataPaths, "desktopEntryPath">,
  { execPath }: Pick<LinuxDesktopEntryOptions, "execPath">
): boolean {
  const text = readText(desktopEntryPath)
  if (text === null || !isStaleAppImageEntry(text, execPath)) return false
  try {
    rmSync(desktopEntryPath)
  } catch (error) {
    logger.warn("AppImage desktop entry removal failed", { desktopEntryPath, error })
    return false
  }
  logger.info("Removed the AppImage's desktop entry", { desktopEntryPath })
  return true
}

function isStaleAppImageEntry(text: string, execPath: string): boolean {
  const path = readLaunchPath(text) ?? ""
  return /\.appimage$/i.test(path) && path !== execPath
}

function readLaunchPath(text: string): string | undefined {
  return (/^Exec="([^"]*)"/m.exec(text) ?? /^Exec=([^\s"]\S*)/m.exec(text))?.[1]
}

function readText(path: string): string | null {
  try {
    return readFileSync(path, "utf8")
  } catch {
    return null
  }
}
