/*
 * Reduces what a login shell's result may depend on to one digest, so that an equal digest lets a
 * kept environment be used again. The profile files count by size and time of change; their
 * contents are not read. The parts enter the hash one after another, so their order is part of the
 * result.
 */
import { createHash } from "node:crypto"
import { readdir, stat } from "node:fs/promises"
import { homedir, uptime } from "node:os"
import { join } from "node:path"
import type { Environment } from "../mergeProcessEnv.ts"

/** Another value of these may bring another profile, or mean another login. */
const FINGERPRINT_VARIABLES = [
  "HOME",
  "USER",
  "SHELL",
  "PATH",
  "ZDOTDIR",
  "XDG_CONFIG_HOME",
  "LANG",
  "SSH_AUTH_SOCK"
]

const BOOT_TIME_UNIT_SECONDS = 300
/** What the system's own search-path tool reads on a Mac. */
const PATHS_FOLDER = "/etc/paths.d"

/** Changes whenever a login shell may set other variables. Null when nobody can tell. */
export async function profileFingerprint(
  appEnvironment: Environment,
  shellPath: string
): Promise<string | null> {
  // Rounded, as the computed boot time shifts a little between calls: 1000000 and 1000010 seconds
  // both give 3333. A boot 300 seconds later or more gives another number.
  const bootTime = Math.round((Date.now() / 1000 - uptime()) / BOOT_TIME_UNIT_SECONDS)
  const hash = createHash("sha256").update(JSON.stringify([shellPath, bootTime]))
  for (const name of FINGERPRINT_VARIABLES) {
    // Null keeps an unset variable apart from an empty one, and the JSON form keeps neighbouring
    // values from running together.
    hash.update(JSON.stringify([name, appEnvironment[name] ?? null]))
  }
  const extraPaths = await readdir(PATHS_FOLDER).catch(() => [])
  const files = [
    ...defaultProfileFiles(appEnvironment),
    "/etc/paths",
    ...extraPaths.map((name) => join(PATHS_FOLDER, name))
  ]
  try {
    // The states come in the order of `files`, whichever is read first.
    for (const state of await Promise.all(files.map(describeFile))) hash.update(state)
  } catch {
    return null
  }
  return hash.digest("hex")
}

function defaultProfileFiles(env: Environment): string[] {
  // An empty HOME or ZDOTDIR counts as unset.
  const home = env["HOME"] || homedir()
  const zshHome = env["ZDOTDIR"] || home
  const zshFiles = ["zshenv", "zprofile", "zshrc", "zlogin"]
  return [
    "/etc/profile",
    "/etc/bashrc",
    "/etc/bash.bashrc",
    ...zshFiles.map((name) => `/etc/${name}`),
    ...zshFiles.map((name) => `/etc/zsh/${name}`),
    ...[".bash_profile", ".bash_login", ".profile", ".bashrc"].map((name) => join(home, name)),
    ...zshFiles.map((name) => join(zshHome, `.${name}`))
  ]
}

async function describeFile(file: string): Promise<string> {
  try {
    // Only the bigint form has nanoseconds. They become strings because JSON cannot hold a bigint.
    const { size, mtimeNs } = await stat(file, { bigint: true })
    return JSON.stringify([file, String(size), String(mtimeNs)])
  } catch (error) {
    // A missing file is a state too, so creating it later changes the digest. Other errors leave
    // the state unknown and make the whole fingerprint null.
    if ((error as NodeJS.ErrnoException).code === "ENOENT") return JSON.stringify([file, null])
    throw error
  }
}
