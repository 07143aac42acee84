import { accessSync, chmodSync, constants, mkdirSync } from "node:fs"
import { homedir, tmpdir } from "node:os"
import { isAbsolute, join } from "node:path"
import type { Paths } from "../interface/App.ts"
import { ShellError } from "../ShellError.ts"

/** The app's folders; `name` is the one inside the system's folder for application data. */
export function findPaths(name: string): Paths {
  const home = homedir()
  const userData = join(applicationData(home), name)
  const isMac = process.platform === "darwin"
  return {
    userData,
    sessionData: join(userData, "session"),
    logs: isMac ? join(home, "Library/Logs", name) : join(userData, "logs"),
    crashDumps: join(userData, "crashes"),
    temp: tmpdir(),
    home
  }
}

/** A folder that nothing can be written to. Where one is missing, the system says that a file is not there. */
const noAccessCodes = new Set(["EACCES", "ENOENT", "EPERM", "EROFS"])

/** What the app keeps is for its user alone. */
export function createPrivateFolders({ userData, sessionData, logs, crashDumps }: Paths): void {
  for (const folder of [userData, sessionData, logs, crashDumps]) {
    try {
      mkdirSync(folder, { recursive: true, mode: 0o700 })
      closeToOthers(folder)
      accessSync(folder, constants.W_OK)
    } catch (error) {
      if (!noAccessCodes.has((error as NodeJS.ErrnoException).code ?? "")) throw error
      throw new ShellError("no-access", `The app cannot write to the folder ${folder}.`, error)
    }
  }
}

/** A folder that was there already may be open to all. */
function closeToOthers(folder: string): void {
  try {
    chmodSync(folder, 0o700)
  } catch {
    // Some disks know no rights, and a folder of somebody else keeps its own.
  }
}

/** A folder that the XDG standard lets the user move. */
export function xdgFolder(
  variable: string,
  usual: string,
  { env = process.env, homeDir = homedir() } = {}
): string {
  const chosen = env[variable] ?? ""
  // The standard tells programs to ignore a relative path here.
  return isAbsolute(chosen) ? chosen : join(homeDir, usual)
}

function applicationData(home: string): string {
  if (process.platform === "darwin") return join(home, "Library/Application Support")
  if (process.platform === "win32") return process.env["APPDATA"] ?? join(home, "AppData/Roaming")
  return xdgFolder("XDG_CONFIG_HOME", ".config")
}
