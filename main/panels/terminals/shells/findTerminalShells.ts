/*
 * Gathers shells from the default, "/etc/shells" and a fixed list for the platform, resolves them
 * side by side and keeps those that are found. The order of the candidates is that of the result,
 * because Promise.all keeps positions and a Map keeps insertion order. A default that does not
 * resolve is left out like any other.
 */
import { readFile, realpath } from "node:fs/promises"
import { basename, dirname, isAbsolute, join } from "node:path"
import { findGitBash } from "./findGitBash.ts"
import { here, resolveTerminalShell } from "./resolveTerminalShell.ts"

const MAX_SHELLS = 12
const POSIX_SHELLS = ["nu", "fish", "zsh", "bash", "sh", "pwsh"]

/** The shells of this machine, as absolute paths, the given one first. */
export async function findTerminalShells(
  defaultShell: string,
  surroundings = here
): Promise<string[]> {
  const isWindows = surroundings.platform === "win32"
  const candidates = [
    defaultShell,
    ...(await configuredPosixShells()),
    ...(isWindows ? await windowsShells() : POSIX_SHELLS)
  ]
  const resolutions = await Promise.all(
    candidates.map((shell) => resolveTerminalShell(shell, surroundings))
  )
  const shells = new Map<string, string>()
  for (const resolution of resolutions) {
    if (resolution.type === "problem") continue
    // Case does not count in Windows paths: "C:\A\sh.EXE" and "c:\a\sh.exe" are one shell, kept in
    // the spelling that came first.
    const key = isWindows ? resolution.path.toLowerCase() : resolution.path
    if (!shells.has(key)) shells.set(key, resolution.path)
  }
  return [...shells.values()].slice(0, MAX_SHELLS)
}

/** On many systems "/bin" is a link to "/usr/bin", and the list names each shell in both. */
async function configuredPosixShells(): Promise<string[]> {
  // A list that can't be read counts as empty.
  const list = await readFile("/etc/shells", "utf8").catch(() => "")
  const shells = new Map<string, string>()
  for (const shell of list.split("\n").map((line) => line.trim())) {
    // This passes over blank lines and "#" comments too.
    if (!isAbsolute(shell)) continue
    // Only the folder is resolved, so a shell that is itself a link keeps its name. With "/bin"
    // linked to "/usr/bin", "/bin/zsh" has the key "/usr/bin/zsh", but is returned as the list
    // spells it.
    const folder = await realpath(dirname(shell)).catch(() => dirname(shell))
    const file = join(folder, basename(shell))
    if (!shells.has(file)) shells.set(file, shell)
  }
  return [...shells.values()]
}

async function windowsShells(): Promise<string[]> {
  const gitBash = await findGitBash()
  return ["pwsh", "powershell", process.env["ComSpec"] ?? "cmd", ...(gitBash ? [gitBash] : [])]
}
