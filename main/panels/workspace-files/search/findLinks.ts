import { spawn } from "node:child_process"
import { once } from "node:events"
import { join } from "node:path"
import { text } from "node:stream/consumers"
import { findRealPath } from "../../../desktop/local-files/index.ts"
import { findTargetKind } from "../paths/findTargetKind.ts"

/** Folders with more have made them by a program, and nobody looks for one by its name. */
const MAX_LINKS = 2000

export interface FoundLinks {
  readonly hasFiles: boolean
  /** All that lead to no file of the workspace. */
  readonly others: readonly string[]
}

const none: FoundLinks = { hasFiles: false, others: [] }

/** The links in a folder. Windows has hardly any. */
export async function findLinks(folder: string, signal: AbortSignal): Promise<FoundLinks> {
  if (process.platform === "win32") return none
  const links = await listLinks(folder, signal)
  if (links.length === 0 || links.length > MAX_LINKS) return none
  const root = await findRealPath(folder)
  const real = new Set<string>()
  const kinds = await Promise.all(links.map((link) => findTargetKind(root, join(root, link), real)))
  return {
    hasFiles: kinds.includes("file"),
    others: links.filter((_, index) => kinds[index] !== "file")
  }
}

async function listLinks(folder: string, signal: AbortSignal): Promise<readonly string[]> {
  const skipped = ["(", "-name", ".git", "-o", "-name", "node_modules", ")", "-prune"]
  const find = spawn("find", [".", ...skipped, "-o", "-type", "l", "-print0"], {
    cwd: folder,
    signal,
    stdio: ["ignore", "pipe", "ignore"]
  })
  // Stopping it is an error as well.
  find.on("error", () => {})
  try {
    await once(find, "spawn")
    return (await text(find.stdout)).split("\0").flatMap((path) => path.slice("./".length) || [])
  } catch (error) {
    if (signal.aborted) throw error
    return []
  }
}
