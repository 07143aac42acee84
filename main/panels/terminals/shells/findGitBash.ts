/*
 * Builds an ordered list of places where bash.exe may stand and returns the first that is an
 * executable file, or null. The folder of a git.exe found in the search path comes first, then the
 * usual install folders, then the search path itself. The list is made by joining strings with
 * win32 rules, without touching the disk, so it comes out the same on every system.
 */
import { win32 } from "node:path"
import type { Environment } from "../../../work/login-shell/index.ts"
import { executableStatus, resolveTerminalShell } from "./resolveTerminalShell.ts"

/** The bash that comes with Git for Windows. */
export async function findGitBash(): Promise<string | null> {
  const git = await resolveTerminalShell("git.exe")
  for (const path of gitBashCandidates(process.env, git.type === "found" ? git.path : null)) {
    if ((await executableStatus(path)) === "valid") return path
  }
  return null
}

export function gitBashCandidates(environment: Environment, gitPath: string | null): string[] {
  const within = (name: string, ...folders: readonly string[]): string[] => {
    const start = environment[name]
    // An unset or empty variable gives no candidate; joined, an empty one would yield the relative
    // "Git".
    return start ? [win32.join(start, ...folders)] : []
  }
  const roots = [
    // Found as "ROOT\cmd\git.exe" or "ROOT\bin\git.exe".
    ...(gitPath === null ? [] : [win32.dirname(win32.dirname(gitPath))]),
    ...within("ProgramFiles", "Git"),
    ...within("ProgramFiles(x86)", "Git"),
    ...within("LOCALAPPDATA", "Programs", "Git")
  ]
  // A plain object, unlike process.env on Windows, tells the two spellings apart.
  const searchPath = environment["PATH"] ?? environment["Path"] ?? ""
  return [
    ...roots.flatMap((root) => [
      win32.join(root, "bin", "bash.exe"),
      win32.join(root, "usr", "bin", "bash.exe")
    ]),
    ...searchPath
      .split(";")
      .filter((folder) => folder !== "")
      .map((folder) => win32.join(folder, "bash.exe"))
      .filter((path) => !isWslLauncher(path))
  ]
}

/** Starts another system, where this one's paths mean nothing. */
const isWslLauncher = (path: string): boolean =>
  /\\(?:system32|sysnative|windowsapps)\\bash\.exe$/i.test(path)
