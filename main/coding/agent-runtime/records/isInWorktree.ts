import { lstatSync, readFileSync } from "node:fs"
import { dirname, join } from "node:path"

/** By folder, once git was found there: lists ask for each of their sessions. */
const known = new Map<string, boolean>()

/** Whether a folder lies in a worktree beside the main checkout. The runtime doesn't say it of its sessions. */
export function isInWorktree(folder: string): boolean {
  const found = known.get(folder) ?? lookFor(folder)
  if (found !== undefined) known.set(folder, found)
  return found ?? false
}

/** Undefined without git, and where nobody may look: a list must not fail for that. */
function lookFor(folder: string): boolean | undefined {
  try {
    const link = join(folder, ".git")
    const stats = lstatSync(link, { throwIfNoEntry: false })
    if (stats?.isDirectory()) return false
    if (stats?.isFile() && leadsToWorktree(readFileSync(link, "utf8"))) return true
  } catch {
    return undefined
  }
  const parent = dirname(folder)
  return parent === folder ? undefined : lookFor(parent)
}

/** Submodules have such a file, too, which leads to "modules". */
const leadsToWorktree = (link: string): boolean =>
  /^gitdir: .*[\\/]worktrees[\\/][^\\/]+$/.test(link.trim())
