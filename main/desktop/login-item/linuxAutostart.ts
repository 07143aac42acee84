import { accessSync, constants, mkdirSync, readFileSync, rmSync } from "node:fs"
import { dirname, join } from "node:path"
import { xdgFolder } from "#desktop-shell"
import { writeWholeFileSync } from "../../base/storage/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { launchCommand, type LinuxDesktopEntryOptions } from "../linux-desktop/index.ts"
import { AUTOSTART_ARG } from "../shell/index.ts"
import { hasSameCommand, readAutostartEnabled, renderAutostartEntry } from "./autostartEntry.ts"

const logger = getLogger("open-at-login")

/** A program, and the arguments without which it would not be this app. */
export type LaunchPath = readonly [path: string, ...args: string[]]

export function linuxAutostartEntryPath({
  appId,
  env,
  homeDir
}: Pick<LinuxDesktopEntryOptions, "appId" | "env" | "homeDir">): string {
  const folder = xdgFolder("XDG_CONFIG_HOME", ".config", { env, homeDir })
  return join(folder, "autostart", `${appId}.desktop`)
}

/** Null when the program is no longer where it was started, such as an AppImage that was moved. */
export function resolveLinuxLaunchPath(install: LinuxDesktopEntryOptions): LaunchPath | null {
  const command = launchCommand(install)
  try {
    accessSync(command[0], constants.X_OK)
    return command
  } catch {
    return null
  }
}

/** Null when the entry cannot be read. */
export function readAutostart(entryPath: string): boolean | null {
  try {
    const text = readText(entryPath)
    return text !== null && readAutostartEnabled(text)
  } catch (error) {
    logger.warn("Failed to read the autostart entry", { error })
    return null
  }
}

export function writeLinuxAutostartEntry(
  entryPath: string,
  [launchPath, ...ownArgs]: LaunchPath,
  productName: string
): void {
  const args = [...ownArgs, AUTOSTART_ARG]
  const entry = renderAutostartEntry({ productName, launchPath, args })
  runAutostartWrite(() => {
    const current = readText(entryPath)
    // Its user may have added a delay, for one.
    if (current && readAutostartEnabled(current) && hasSameCommand(current, entry)) return
    mkdirSync(dirname(entryPath), { recursive: true })
    writeWholeFileSync(entryPath, entry)
  })
}

export function removeLinuxAutostartEntry(entryPath: string): void {
  runAutostartWrite(() => rmSync(entryPath, { force: true }))
}

/** Whoever needs to know what came of it reads the entry again. */
function runAutostartWrite(write: () => void): void {
  try {
    write()
  } catch (error) {
    logger.warn("The autostart entry could not be changed", { error })
  }
}

function readText(path: string): string | null {
  try {
    return readFileSync(path, "utf8")
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === "ENOENT") return null
    throw error
  }
}
