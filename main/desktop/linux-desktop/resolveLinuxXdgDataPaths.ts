import { join } from "node:path"
import { xdgFolder } from "#desktop-shell"
import type { LinuxDesktopEntryOptions } from "./desktopEntryOptions.ts"

export type LinuxXdgDataPaths = ReturnType<typeof resolveLinuxXdgDataPaths>

/** In pixels, as icon themes name their folders. */
const LINUX_THEME_ICON_SIZE = "256x256"

/** Where the desktop looks for what one user has: entries of programs, and their icons. */
export function resolveLinuxXdgDataPaths({
  appId,
  env,
  homeDir
}: Pick<LinuxDesktopEntryOptions, "appId" | "env" | "homeDir">) {
  const dataHome = xdgFolder("XDG_DATA_HOME", ".local/share", { env, homeDir })
  const desktopName = `${appId}.desktop`
  const applicationsDir = join(dataHome, "applications")
  const iconsDir = join(dataHome, "icons")
  const hicolorDir = join(iconsDir, "hicolor")
  const themeIconDir = join(hicolorDir, LINUX_THEME_ICON_SIZE, "apps")
  return {
    desktopName,
    applicationsDir,
    desktopEntryPath: join(applicationsDir, desktopName),
    iconsDir,
    iconPath: join(iconsDir, `${appId}.png`),
    hicolorDir,
    themeIconDir,
    themeIconPaths: linuxThemeIconNames(appId).map((name) => join(themeIconDir, `${name}.png`))
  }
}

function linuxThemeIconNames(appId: string): readonly string[] {
  return [appId]
}
