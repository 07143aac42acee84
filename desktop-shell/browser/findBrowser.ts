/*
 * Lists the paths where a browser may be, the preferred ones first, and takes the first that is a
 * file this process may run. macOS and Windows have fixed places, other systems are searched
 * through `PATH`.
 */
import { accessSync, constants, statSync } from "node:fs"
import { homedir } from "node:os"
import { delimiter, join } from "node:path"

const commands = [
  "chromium",
  "chromium-browser",
  "google-chrome-stable",
  "google-chrome",
  "microsoft-edge-stable",
  "microsoft-edge"
]
const macApps = ["Google Chrome", "Chromium", "Microsoft Edge"]
const windowsPrograms = [
  "Google\\Chrome\\Application\\chrome.exe",
  "Microsoft\\Edge\\Application\\msedge.exe"
]

/** The full path of the first Chromium-based browser, or null. `SHELL_BROWSER` goes first. */
export function findBrowser(env: NodeJS.ProcessEnv = process.env): string | null {
  return candidates(env).find(isProgram) ?? null
}

/** A folder can have a browser's name, too. */
function isProgram(path: string): boolean {
  try {
    // Throws when the path is missing or may not be run, which the catch turns into false.
    accessSync(path, constants.X_OK)
    return statSync(path).isFile()
  } catch {
    return false
  }
}

function candidates(env: NodeJS.ProcessEnv): string[] {
  const chosen = env["SHELL_BROWSER"]
  // A path or the name of a command. If it leads to no program the result is null, not some other
  // browser.
  if (chosen) return [chosen, ...inPath([chosen], env)]
  if (process.platform === "darwin") {
    return macApps.flatMap((name) =>
      ["/", homedir()].map((base) =>
        join(base, "Applications", `${name}.app`, "Contents/MacOS", name)
      )
    )
  }
  if (process.platform === "win32") {
    return ["ProgramFiles", "ProgramFiles(x86)", "LocalAppData"].flatMap((folder) =>
      env[folder] ? windowsPrograms.map((program) => join(env[folder] as string, program)) : []
    )
  }
  return inPath(commands, env)
}

function inPath(names: readonly string[], env: NodeJS.ProcessEnv): string[] {
  const folders = (env["PATH"] ?? "").split(delimiter).filter(Boolean)
  // The order of names counts before that of folders: `chromium` in the last folder wins over
  // `google-chrome` in the first.
  return names.flatMap((name) => folders.map((folder) => join(folder, name)))
}
