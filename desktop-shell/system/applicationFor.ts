import { readFileSync } from "node:fs"
import { join } from "node:path"
import { xdgFolder } from "../life/findPaths.ts"

/** The name of the program that the system starts for links of a scheme. Null where it has none. */
export async function applicationFor(scheme: string): Promise<string | null> {
  // Other systems tell it only to native code.
  if (process.platform !== "linux") return null
  const entryFolders = foldersOf("XDG_DATA_HOME", ".local/share", "XDG_DATA_DIRS", [
    "/usr/local/share",
    "/usr/share"
  ]).map((folder) => join(folder, "applications"))
  const choiceFolders = [
    ...foldersOf("XDG_CONFIG_HOME", ".config", "XDG_CONFIG_DIRS", ["/etc/xdg"]),
    ...entryFolders
  ]
  const desktops = (process.env["XDG_CURRENT_DESKTOP"] ?? "").toLowerCase().split(":")
  const choices = choiceFolders.flatMap((folder) =>
    [...desktops.filter(Boolean).map((name) => `${name}-mimeapps.list`), "mimeapps.list"].map(
      (file) => join(folder, file)
    )
  )
  const type = `x-scheme-handler/${scheme}`
  const find = (files: readonly string[], group: string) =>
    files.flatMap((file) => readGroup(file, group).get(type)?.split(";").filter(Boolean) ?? [])
  // What the user has chosen, what the user has added, and what programs say of themselves.
  const entries = [
    ...find(choices, "Default Applications"),
    ...find(choices, "Added Associations"),
    ...find(
      entryFolders.map((folder) => join(folder, "mimeinfo.cache")),
      "MIME Cache"
    )
  ]
  for (const entry of entries) {
    for (const folder of entryFolders) {
      const name = readGroup(join(folder, entry), "Desktop Entry").get("Name")
      if (name) return name
    }
  }
  return null
}

/** The user's own folder, then those of the machine. */
function foldersOf(
  own: string,
  usualOwn: string,
  shared: string,
  usualShared: readonly string[]
): string[] {
  return [xdgFolder(own, usualOwn), ...(process.env[shared]?.split(":") ?? usualShared)]
}

/** One group of a file as desktops write them, "Key=value" on each line; empty without the file. */
function readGroup(file: string, group: string): Map<string, string> {
  const values = new Map<string, string>()
  let current = ""
  for (const line of readLines(file)) {
    if (line.startsWith("[")) current = line
    const end = line.indexOf("=")
    if (current === `[${group}]` && end > 0) {
      values.set(line.slice(0, end).trim(), line.slice(end + 1).trim())
    }
  }
  return values
}

function readLines(file: string): string[] {
  try {
    return readFileSync(file, "utf8").split(/\r?\n/)
  } catch {
    return []
  }
}
