import { posix } from "node:path"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { FolderFileSystem } from "../text/FolderFiles.ts"
import type { Newline } from "./newlines.ts"

/** Windows runs these wrongly with any other line break. */
const WINDOWS_SCRIPTS: ReadonlySet<string> = new Set([".bat", ".cmd"])

/** Nobody writes a longer one by hand. */
const MAX_CONFIG_BYTES = 100_000

type ConfigFiles = Pick<FolderFileSystem, "stat" | "readFileBuffer">

/** What the folder's `.editorconfig` wants, as in every editor. */
export async function folderNewFileNewline(
  fileSystem: ConfigFiles,
  path: string
): Promise<Newline> {
  for (const folder of directoriesUpTo(posix.dirname(path), LOCAL_MOUNT_PATH)) {
    const config = await readConfig(fileSystem, posix.join(folder, ".editorconfig"))
    const { newline, isRoot } = readEditorConfig(config, posix.basename(path))
    if (newline) return newline
    if (isRoot) break
  }
  return WINDOWS_SCRIPTS.has(posix.extname(path).toLowerCase()) ? "\r\n" : "\n"
}

/** A folder and those above it, as long as they lie in the root. */
export function directoriesUpTo(directory: string, root: string): readonly string[] {
  if (directory !== root && !directory.startsWith(`${root}/`)) return []
  const directories = [directory]
  for (let at = directory; at !== root && at !== "/";) {
    at = posix.dirname(at)
    directories.push(at)
  }
  return directories
}

/** Empty when there is none that can be read. */
async function readConfig(fileSystem: ConfigFiles, path: string): Promise<string> {
  try {
    const { isFile, size } = await fileSystem.stat(path)
    if (!isFile || size > MAX_CONFIG_BYTES) return ""
    return Buffer.from(await fileSystem.readFileBuffer(path)).toString("utf8")
  } catch {
    return ""
  }
}

function readEditorConfig(
  config: string,
  name: string
): { readonly newline: Newline | null; readonly isRoot: boolean } {
  let isRoot = false
  let newline: Newline | null = null
  let isMeant: boolean | null = null
  for (const line of config.split("\n").map((text) => text.trim())) {
    if (line.startsWith("[") && line.endsWith("]")) {
      isMeant = matchesName(line.slice(1, -1), name)
      continue
    }
    const [key, value] = line
      .toLowerCase()
      .split("=", 2)
      .map((text) => text.trim())
    if (isMeant === null && key === "root") isRoot = value === "true"
    if (isMeant && key === "end_of_line") {
      newline = value === "crlf" ? "\r\n" : value === "lf" ? "\n" : newline
    }
  }
  return { newline, isRoot }
}

/** Knows the patterns that are for names in any folder: "*", "*.md", "*.{cs,xaml}", "Makefile". */
function matchesName(pattern: string, name: string): boolean {
  const [, before, list, after] = /^([^{}]*)\{([^{}]*)\}([^{}]*)$/.exec(pattern) ?? []
  const patterns =
    list === undefined
      ? [pattern]
      : list.split(",").map((part) => `${before}${part.trim()}${after}`)
  return patterns.some((one) => {
    const star = one.indexOf("*")
    if (star === -1) return one === name
    const [start, end] = [one.slice(0, star), one.slice(star + 1)]
    return name.length >= start.length + end.length && name.startsWith(start) && name.endsWith(end)
  })
}
