import { mkdirSync } from "node:fs"
import { homedir, tmpdir } from "node:os"
import { isAbsolute, join } from "node:path"
import type { Paths } from "../interface/App.ts"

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

/** What the app keeps is for its user alone. */
export function createPrivateFolders({ userData, sessionData, logs, crashDumps }: Paths): void {
  for (const folder of [userData, sessionData, logs, crashDumps]) {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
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
