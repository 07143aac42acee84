import type { ChangeAction, ChangeNoun } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { listChangedPaths } from "../../folder-rules/index.ts"
import { isLocalMountPath, rulesOf, toDiskPath } from "../../mount-paths/index.ts"

export type ChangedPath = ReturnType<typeof listChangedPaths>[number]
/** Whether a change lies outside of all folders that the person has opened. */
export type IsOutside = (changed: ChangedPath) => boolean

export interface ChangesContext {
  readonly mountedRoot: MountedRoot
  readonly isOutside: IsOutside
}

/** An entry of a change set as people see it. */
export interface Change {
  readonly action: ChangeAction
  readonly noun: ChangeNoun
  readonly isFolder: boolean
  /** Null on a drive that isn't mounted. */
  readonly diskPath: string | null
  /** In which it happens. */
  readonly folder: string
  /** From which it comes. */
  readonly sourceFolder: string | null
  readonly name: string
  readonly newName: string | null
  readonly innerFileCount: number
  /** Those that it changes, and that the person has not opened. */
  readonly outsideFolders: readonly string[]
  /** What is lost comes first. */
  readonly tier: number
}

const TIERS: Readonly<Record<ChangeAction, number>> = {
  delete: 0,
  trash: 0,
  replace: 0,
  edit: 1,
  move: 2,
  rename: 2,
  create: 3,
  copy: 3,
  duplicate: 3,
  set_attributes: 4
}

/** In the order in which people want to know of them. */
export function toChanges(
  entries: readonly ChangeSetEntry[],
  context: ChangesContext
): readonly Change[] {
  return entries
    .flatMap((entry) => toChangesOf(entry, context))
    .toSorted((one, other) => one.tier - other.tier)
}

function toChangesOf(entry: ChangeSetEntry, context: ChangesContext): readonly Change[] {
  const { mountedRoot } = context
  const diskPath = toDiskPath(entry.path, mountedRoot)
  const target = splitPath(diskPath ?? entry.path)
  const outsideFolders = toOutsideFolders(entry, context)
  const make = (action: ChangeAction, more: Partial<Change> = {}): Change => ({
    action,
    noun: "file",
    isFolder: more.noun === "folder",
    diskPath,
    folder: target.folder,
    sourceFolder: null,
    name: target.name,
    newName: null,
    innerFileCount: 0,
    outsideFolders,
    tier: TIERS[action],
    ...more
  })

  switch (entry.type) {
    case "file_created":
      return [make("create")]
    case "folder_created":
      return [make("create", { noun: "folder" })]
    case "file_modified":
      return [make("edit")]
    case "file_deleted":
      return [make("delete")]
    case "folder_removed":
      return [make("delete", { noun: "folder" })]
    case "entry_removed":
      return [make("delete", { noun: toNoun(entry.kind) })]
    case "trashed":
      return [make("trash", { noun: toNoun(entry.kind), innerFileCount: entry.innerFileCount })]
    case "metadata_changed":
      return [make("set_attributes", { noun: toNoun(entry.kind) })]
    // Moved or copied.
    default: {
      const noun = toNoun(entry.kind)
      // The file that stood there is gone, whatever the new one is called. All else that gives way is an
      // entry of its own.
      const lost = entry.replaced ? [make("replace")] : []
      // What a program has made for itself is new to the person.
      if (!isLocalMountPath(entry.from)) return entry.replaced ? lost : [make("create", { noun })]
      const source = splitPath(toDiskPath(entry.from, mountedRoot) ?? entry.from)
      const isMoved = entry.type === "moved"
      const isSameFolder = source.folder === target.folder
      const near = isMoved ? "rename" : "duplicate"
      const far = isMoved ? "move" : "copy"
      const change = make(isSameFolder ? near : far, {
        noun,
        sourceFolder: isSameFolder ? null : source.folder,
        name: source.name,
        newName: source.name === target.name ? null : target.name
      })
      return [...lost, change]
    }
  }
}

/** The parents of changed paths: there something comes, goes or turns into something else. */
export function toOutsideFolders(
  entry: ChangeSetEntry,
  { mountedRoot, isOutside }: ChangesContext
): readonly string[] {
  return listChangedPaths(entry, mountedRoot).flatMap((changed) =>
    changed.diskPath !== null && isOutside(changed) ? [splitPath(changed.diskPath).folder] : []
  )
}

function toNoun(kind: "file" | "folder" | "symlink" | "special"): ChangeNoun {
  if (kind === "symlink") return "link"
  return kind === "special" ? "item" : kind
}

function splitPath(path: string): { readonly folder: string; readonly name: string } {
  const rules = rulesOf(path)
  // The mounted folder itself may be a whole drive.
  return { folder: rules.dirname(path), name: rules.basename(path) || path }
}
