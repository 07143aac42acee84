import { existsSync, type Dirent } from "node:fs"
import { opendir } from "node:fs/promises"
import { join } from "node:path"
import type { FolderEntry, FolderListing } from "#shared/desktop/modules/index.ts"
import { isUnfinished } from "../../file-contents/index.ts"
import { findItem } from "../paths/findItem.ts"
import { findTargetKind } from "../paths/findTargetKind.ts"

/** More entries of one folder nobody looks through. */
const MAX_ENTRIES = 10_000
const STEP = 500
/** Stands for what was no text in a name. Nothing can be opened by such a name. */
const UNREADABLE = "\uFFFD"

type Named = Pick<FolderEntry, "name" | "kind">

/** What a folder of the workspace holds, folders first. */
export async function readFolder(folder: string, path: string): Promise<FolderListing> {
  if (path === "." && !existsSync(folder)) return { entries: [], isTruncated: false, isGone: true }
  const item = await findItem(folder, path)
  const { kept, isTruncated } = await readNames(item.path)
  const prefix = path === "." ? "" : `${path}/`
  const real = new Set<string>()
  const describe = async ({ name, kind }: Named): Promise<FolderEntry> => {
    const entry = { name, path: prefix + name, kind }
    if (kind !== "symlink") return entry
    return { ...entry, targetKind: await findTargetKind(item.root, join(item.path, name), real) }
  }
  const entries: FolderEntry[] = []
  for (let from = 0; from < kept.length; from += STEP) {
    entries.push(...(await Promise.all(kept.slice(from, from + STEP).map(describe))))
  }
  return { entries, isTruncated }
}

/** Of a folder that holds more, always the same entries: the first ones. */
async function readNames(path: string) {
  let kept: Named[] = []
  let isTruncated = false
  const keepFirst = (): void => {
    kept.sort(compareNamed)
    isTruncated ||= kept.length > MAX_ENTRIES
    kept = kept.slice(0, MAX_ENTRIES)
  }
  for await (const entry of await opendir(path, { bufferSize: STEP })) {
    // Git's own files are nobody's work, and what is being saved is there already.
    if (entry.name === ".git" || isUnfinished(entry.name)) continue
    kept.push({ name: entry.name, kind: kindOf(entry) })
    if (kept.length >= 2 * MAX_ENTRIES) keepFirst()
  }
  keepFirst()
  return { kept: withoutTwins(kept), isTruncated }
}

function kindOf(entry: Dirent): FolderEntry["kind"] {
  if (entry.name.includes(UNREADABLE)) return "other"
  if (entry.isFile()) return "file"
  if (entry.isDirectory()) return "directory"
  return entry.isSymbolicLink() ? "symlink" : "other"
}

function compareNamed(left: Named, right: Named): number {
  const byKind = Number(right.kind === "directory") - Number(left.kind === "directory")
  if (byKind !== 0) return byKind
  return left.name < right.name ? -1 : Number(left.name > right.name)
}

/** Names that are no text can look the same. */
const withoutTwins = (sorted: readonly Named[]): readonly Named[] =>
  sorted.filter(({ name }, index) => name !== sorted[index - 1]?.name)

/** Whether a pane has it already. */
export const isSameListing = (left: FolderListing, right: FolderListing): boolean =>
  left.isTruncated === right.isTruncated &&
  left.isGone === right.isGone &&
  left.entries.length === right.entries.length &&
  left.entries.every(({ name, kind, targetKind }, index) => {
    const other = right.entries[index]
    return name === other?.name && kind === other.kind && targetKind === other.targetKind
  })
