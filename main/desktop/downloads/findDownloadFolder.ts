import { readFileSync } from "node:fs"
import { join } from "node:path"
import { xdgFolder } from "#desktop-shell"

/** Where this user's programs put what they download. Linux lets people choose the folder. */
export function findDownloadFolder(homeDir: string, env: NodeJS.ProcessEnv = process.env): string {
  const usual = join(homeDir, "Downloads")
  try {
    const file = join(xdgFolder("XDG_CONFIG_HOME", ".config", { env, homeDir }), "user-dirs.dirs")
    return readUserFolder(readFileSync(file, "utf8"), homeDir) ?? usual
  } catch {
    return usual
  }
}

/** The file holds lines such as `XDG_DOWNLOAD_DIR="$HOME/Downloads"`. */
export function readUserFolder(userDirs: string, homeDir: string): string | null {
  const value = /^\s*XDG_DOWNLOAD_DIR="(.*)"\s*$/m.exec(userDirs)?.[1]?.replaceAll(/\\(.)/g, "$1")
  if (value?.startsWith("$HOME/")) return join(homeDir, value.slice("$HOME/".length))
  return value?.startsWith("/") ? value : null
}
