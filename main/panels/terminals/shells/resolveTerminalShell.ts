/*
 * Turns a shell's name or path into an absolute path that can be run, or into the reason why there
 * is none. An absolute path is the only candidate; a name is joined to each absolute folder of the
 * search path, and the first valid candidate wins. The given platform decides on separators,
 * extensions and the kind of access check, while isAbsolute, join and delimiter follow the system
 * that runs the code.
 */
import { constants } from "node:fs"
import { access, stat } from "node:fs/promises"
import { delimiter, extname, isAbsolute, join } from "node:path"
import type { TerminalShellProblem } from "#shared/desktop/modules/index.ts"
import type { Environment } from "../../../work/login-shell/index.ts"

export type ShellResolution =
  | { readonly type: "found"; readonly path: string }
  | { readonly type: "problem"; readonly problem: TerminalShellProblem }

export type ExecutableStatus = "valid" | "not-executable" | "missing"

/** Where the answers come from. Tests give their own. */
export interface ShellSurroundings {
  readonly env: Environment
  readonly platform: NodeJS.Platform
}

/**
 * Holds process.env itself and no copy, so later changes to it count.
 */
export const here: ShellSurroundings = { env: process.env, platform: process.platform }

const USUAL_EXTENSIONS = [".COM", ".EXE", ".BAT", ".CMD"]

/** Finds a shell by its path, or by its name in the search path. */
export async function resolveTerminalShell(
  shell: string,
  surroundings = here
): Promise<ShellResolution> {
  const wanted = shell.trim()
  const hasSeparator = surroundings.platform === "win32" ? /[\\/]/ : /\//
  // A path such as "bin/zsh" would depend on the working folder, so it is refused before any
  // search.
  if (!isAbsolute(wanted) && hasSeparator.test(wanted)) {
    return { type: "problem", problem: "not-absolute" }
  }
  let problem: TerminalShellProblem = "not-found"
  for (const path of executableCandidates(wanted, surroundings)) {
    const status = await executableStatus(path, surroundings.platform)
    if (status === "valid") return { type: "found", path }
    // The search goes on: a folder named like the shell must not hide a program further along. The
    // problem is kept in case nothing better comes, as it says more than "not-found".
    if (status === "not-executable") problem = "not-executable"
  }
  return { type: "problem", problem }
}

function executableCandidates(shell: string, surroundings = here): string[] {
  // Joined to a folder, an empty name would give the folder itself, and the answer would be
  // "not-executable".
  if (shell === "") return []
  if (isAbsolute(shell)) return [shell]
  const names =
    surroundings.platform === "win32"
      ? windowsExecutableNames(shell, surroundings.env["PATHEXT"])
      : [shell]
  return pathDirectories(surroundings.env).flatMap((folder) =>
    names.map((name) => join(folder, name))
  )
}

export async function executableStatus(
  path: string,
  platform: NodeJS.Platform = process.platform
): Promise<ExecutableStatus> {
  try {
    if (!(await stat(path)).isFile()) return "not-executable"
    // Node checks no execute permission on Windows, so being there is enough.
    await access(path, platform === "win32" ? constants.F_OK : constants.X_OK)
    return "valid"
  } catch (error) {
    const { code } = error as NodeJS.ErrnoException
    // Other errors, such as ENOENT for no file or ENOTDIR for a file used as a folder, count as
    // missing.
    return code === "EACCES" || code === "EPERM" ? "not-executable" : "missing"
  }
}

export function windowsExecutableNames(
  command: string,
  pathExtensions: string | undefined = process.env["PATHEXT"]
): string[] {
  // A name with an extension is tried only as it stands, even if PATHEXT lacks that extension.
  if (extname(command) !== "") return [command]
  const extensions = pathExtensions?.split(";").filter((extension) => extension !== "")
  // Only an undefined PATHEXT brings the usual extensions; an empty one gives no names at all.
  // With ".COM;EXE", "a" becomes "a.COM" and "a.EXE".
  return (extensions ?? USUAL_EXTENSIONS).map((extension) =>
    extension.startsWith(".") ? `${command}${extension}` : `${command}.${extension}`
  )
}

/** A relative folder would mean another program in each working folder. */
function pathDirectories(env: Environment): string[] {
  const value = env["PATH"] ?? env["Path"] ?? ""
  return value.split(delimiter).filter((folder) => isAbsolute(folder))
}
