import { ownCommand, type App } from "#desktop-shell"
import { build, FILE_PROTOCOL_SCHEME } from "../../base/app/index.ts"
import { installedDownload, type Installer } from "../shell/index.ts"

/** What the desktop has to know of the app to start it, to name it and to draw it. */
export interface LinuxDesktopEntryOptions {
  readonly platform: NodeJS.Platform
  readonly isPackaged: boolean
  readonly appId: string
  readonly productName: string
  readonly schemes: readonly string[]
  readonly env: NodeJS.ProcessEnv
  readonly execPath: string
  readonly homeDir: string
  readonly iconSourcePath: string
  readonly installer: Installer | null
}

/** The desktop calls the app by it. Its entries and icons carry it as their name. */
export const appId = "app.oska.Oska"

export function defaultLinuxDesktopEntryOptions(app: App): LinuxDesktopEntryOptions {
  const { env, execPath, platform } = process
  return {
    platform,
    isPackaged: app.isPackaged,
    appId,
    productName: app.name,
    schemes: [FILE_PROTOCOL_SCHEME],
    env,
    execPath,
    homeDir: app.paths.home,
    iconSourcePath: build.appIcon,
    installer: installedDownload()
  }
}

/** The command that starts the app again, as the user started it. */
export function launchCommand({
  env,
  execPath,
  installer
}: LinuxDesktopEntryOptions): readonly [path: string, ...args: string[]] {
  // The program inside an AppImage is there only while it runs.
  if (installer === "linux-appimage") return [env["APPIMAGE"] ?? execPath]
  return installer === "linux-deb" ? [execPath] : ownCommand()
}
