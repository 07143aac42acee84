import { existsSync } from "node:fs"
import { posix } from "node:path"

/** How the app came onto a machine. */
export type Installer = "mac" | "windows" | "linux-appimage" | "linux-deb"

export interface BuildFacts extends Pick<NodeJS.Process, "platform" | "env" | "execPath"> {
  readonly isPackaged: boolean
  /** Of a Linux build. Asked only where nothing else tells. */
  readonly packageType: () => string | null
}

/** Null when it runs from its sources, and for what nobody hands out. */
export function installerOf({
  isPackaged,
  platform,
  env,
  execPath,
  packageType
}: BuildFacts): Installer | null {
  if (!isPackaged) return null
  if (platform === "darwin") return "mac"
  if (platform === "win32") return "windows"
  if (platform !== "linux") return null
  const image = resolveAppImagePath(env["APPIMAGE"])
  if (image && existsSync(image) && isRunningInsideAppImage(env, execPath)) return "linux-appimage"
  return packageType() === "deb" ? "linux-deb" : null
}

/** A terminal or an editor that is an AppImage itself hands its own variables on to all that it starts. */
export function isRunningInsideAppImage(env: NodeJS.ProcessEnv, execPath: string): boolean {
  const folder = resolveAppImagePath(env["APPDIR"])
  const program = resolveAppImagePath(execPath)
  if (!folder || !program) return false
  const path = posix.relative(folder, program)
  return path !== "" && path !== ".." && !path.startsWith("../")
}

const resolveAppImagePath = (path: string | undefined): string | null =>
  path && posix.isAbsolute(path) ? posix.normalize(path) : null
