/*
 * Holds the state of the tree and turns what the user does into calls to the host. Files come from
 * the host and are never changed here; created directories, closed directories and the entry being
 * typed are local state. Nodes and the path context are derived from both, and each change is
 * checked against them before it is applied. A change that touches files goes out through a
 * callback and shows once the host passes new files, while one that concerns only empty
 * directories ends in local state.
 */
import { useMemo, useState } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { foldersAbove } from "#shared/helpers/values/foldersAbove.ts"
import type { ActiveFile } from "../active-file/useActiveFile.ts"
import type { EditorEntry, EditorEntryType, EditorFile } from "../EditorFile.ts"
import { allowsChange, filesOfEntry } from "../entryFiles.ts"
import { getSuggestedEditorPath } from "../paths/getSuggestedEditorPath.ts"
import {
  createDirectoryEditorPathContext,
  getValidEphemeralDirectoryPaths
} from "../paths/pathContext.ts"
import { validatePendingTreeEntry, type PendingTreeEntry } from "../paths/pendingEntry.ts"
import { followMove, isWithin, parentPathOf } from "../paths/relativePaths.ts"
import type { EntryPathCheck } from "../paths/validateEntryPath.ts"
import {
  buildDirectoryEditorFileTree,
  type EditorTreeNode
} from "./buildDirectoryEditorFileTree.ts"
import { validateTreeMove, type TreeMoveCheck } from "./validateTreeMove.ts"

/** What the host is told. It keeps the files; without a callback that change is not offered. */
export interface DirectoryEditorChanges {
  /** Also for a new file, which is empty. */
  readonly onWriteFile?: ((path: string, content: string) => void) | undefined
  /** Renames and moves. A directory takes along all that lies in it. */
  readonly onRenamePath?: ((rename: EditorRename) => void) | undefined
  readonly onDeletePath?: ((entry: EditorEntry) => void) | undefined
  /** For a host that refuses more paths than the editor does. */
  readonly canHavePath?: ((path: string) => boolean) | undefined
}

export interface EditorRename {
  readonly entryType: EditorEntryType
  readonly oldPath: string
  readonly newPath: string
}

export interface DirectoryTreeInput extends DirectoryEditorChanges {
  readonly files: readonly EditorFile[]
  readonly pinnedPaths: readonly string[]
  readonly isReadOnly: boolean
  readonly active: ActiveFile
}

export type DirectoryTreeModel = ReturnType<typeof useDirectoryTree>

/** The tree with its changes. Directories that hold no file yet are known only here. */
export function useDirectoryTree({
  files,
  pinnedPaths,
  isReadOnly,
  active,
  onWriteFile,
  onRenamePath,
  onDeletePath,
  canHavePath = () => true
}: DirectoryTreeInput) {
  // Stays as created, even once files arrive; the list is filtered anew below whenever the files
  // change.
  const [createdDirectoryPaths, setCreatedDirectoryPaths] = useState<readonly string[]>([])
  // Closed paths are stored rather than open ones, so a directory that has just appeared starts
  // out open.
  const [closedPaths, setClosedPaths] = useState<ReadonlySet<string>>(new Set())
  const [pendingEntry, setPendingEntry] = useState<PendingTreeEntry | null>(null)
  const { nodes, pathContext } = useMemo(() => {
    // The nodes and the path context get the same list, so that an empty directory in sight also
    // counts when paths are checked.
    const ephemeralDirectoryPaths = getValidEphemeralDirectoryPaths(createdDirectoryPaths, files)
    return {
      nodes: buildDirectoryEditorFileTree(files, { ephemeralDirectoryPaths, pinnedPaths }),
      pathContext: createDirectoryEditorPathContext(files, ephemeralDirectoryPaths)
    }
  }, [files, createdDirectoryPaths, pinnedPaths])

  const setOpen = (path: string, isOpen: boolean): void =>
    setClosedPaths((closed) => {
      // A copy, because React skips the update when it gets the same set back.
      const next = new Set(closed)
      if (isOpen) next.delete(path)
      else next.add(path)
      return next
    })
  const openTo = (path: string): void =>
    setClosedPaths((closed) => {
      // Takes only the folders above the path out of the closed set; all others stay as they are.
      const opened = new Set(foldersAbove(path))
      return new Set([...closed].filter((closedPath) => !opened.has(closedPath)))
    })

  const startNew = (entryType: EditorEntryType, parentPath: string): void => {
    if (isReadOnly) return
    const baseName = entryType === "file" ? "untitled.md" : "folder"
    const value = getSuggestedEditorPath({ baseName, entryType, parentPath, pathContext })
    // The field is a row among the children of its parent, so the parent must be open for it to be
    // seen.
    openTo(value)
    setPendingEntry({ entryType, mode: "create", parentPath, value })
  }

  const canRename = (entry: EditorEntry): boolean =>
    !isReadOnly && isHostAble(onRenamePath, files, entry) && allowsChange(files, entry, "canRename")
  const startRename = (entry: EditorEntry): void => {
    if (!canRename(entry)) return
    const { entryType, path } = entry
    // A file is renamed by its name alone, a directory by its whole path: "docs/a.md" starts as
    // "a.md", the directory "ref/docs" as "ref/docs".
    setPendingEntry({
      entryType,
      mode: "rename",
      parentPath: parentPathOf(path),
      targetPath: path,
      value: entryType === "file" ? nameOfPath(path) : path
    })
  }

  const moveEntry = (entry: EditorEntry, newPath: string): void => {
    const { entryType, path: oldPath } = entry
    // Confirming an unchanged name tells the host nothing.
    if (newPath === oldPath) return
    // Collected from the files as they are before the move, since the active file is looked up
    // among them below.
    const moved = filesOfEntry(files, entry)
    if (entryType === "directory") {
      const follow = (path: string): string => followMove(path, oldPath, newPath)
      // Created and closed paths inside the directory must follow it, or empty directories would
      // stay behind and closed ones would spring open.
      setCreatedDirectoryPaths((paths) => paths.map(follow))
      setClosedPaths((paths) => new Set([...paths].map(follow)))
    }
    // A directory without files is unknown to the host, so the local update above was the whole
    // move.
    if (moved.length === 0) return
    onRenamePath?.({ entryType, oldPath, newPath })
    const { activeFile } = active
    if (activeFile && moved.includes(activeFile)) {
      // The selection is kept by path, so it has to go along to the file's new one.
      active.select(followMove(activeFile.path, oldPath, newPath))
    }
  }

  const checkPending = (pendingEntry: PendingTreeEntry): EntryPathCheck => {
    const check = validatePendingTreeEntry({ files, pathContext, pendingEntry })
    // The host is asked only about a path that the editor itself accepts, and its refusal shows as
    // an invalid path.
    return check.isValid && !canHavePath(check.path)
      ? { isValid: false, reason: "invalid-path" }
      : check
  }

  /** The path that the entry has got, or null while it cannot have it. */
  const applyPending = (): string | null => {
    if (!pendingEntry || isReadOnly) return null
    const check = checkPending(pendingEntry)
    if (!check.isValid) {
      // The entry stays pending with its reason, which keeps the field open for another try.
      setPendingEntry({ ...pendingEntry, error: check.reason })
      return null
    }
    const { path } = check
    const { entryType, targetPath } = pendingEntry
    setPendingEntry(null)
    openTo(path)
    // A target path marks a rename. Without one the entry is new: a directory is only remembered
    // here, while a file is written empty through the host and then selected.
    if (targetPath !== undefined) moveEntry({ entryType, path: targetPath }, path)
    else if (entryType === "directory") setCreatedDirectoryPaths((paths) => [...paths, path])
    else {
      onWriteFile?.(path, "")
      active.select(path)
    }
    return path
  }

  // The target is a directory path, empty for the top. Without an entry the answer is a refusal
  // too.
  const checkMove = (entry: EditorEntry | null, targetDirectoryPath: string): TreeMoveCheck =>
    isReadOnly
      ? { isValid: false, reason: "unsupported" }
      : validateTreeMove({
          canMoveFiles: onRenamePath !== undefined,
          entry,
          files,
          pathContext,
          targetDirectoryPath
        })

  // Three conditions must hold: the tree can be changed, the host can delete or has no files at
  // stake, and the files concerned allow it.
  const canDelete = (entry: EditorEntry): boolean =>
    !isReadOnly && isHostAble(onDeletePath, files, entry) && allowsChange(files, entry, "canDelete")

  return {
    nodes,
    isReadOnly,
    closedPaths,
    setOpen,
    pendingEntry,
    startNew,
    canRename,
    startRename,
    // Checks on each change of the text, so an error appears or goes away while the user types.
    typePending: (value: string): void => {
      if (!pendingEntry) return
      const typed = { ...pendingEntry, value }
      const check = checkPending(typed)
      setPendingEntry({ ...typed, error: check.isValid ? undefined : check.reason })
    },
    applyPending,
    cancelPending: (): void => setPendingEntry(null),
    canDelete,
    holdsFiles: (entry: EditorEntry): boolean => filesOfEntry(files, entry).length > 0,
    deleteEntry: (entry: EditorEntry): void => {
      if (!canDelete(entry)) return
      if (entry.entryType === "directory") {
        // Created directories inside the deleted one are forgotten as well; otherwise they would
        // bring it back as an empty directory.
        setCreatedDirectoryPaths((paths) => paths.filter((path) => !isWithin(path, entry.path)))
        // With no files in it, the directory was known only here and the host is not called.
        if (filesOfEntry(files, entry).length === 0) return
      }
      onDeletePath?.({ entryType: entry.entryType, path: entry.path })
      active.leave(entry)
    },
    checkMove,
    moveInto: (entry: EditorEntry, directoryPath: string): void => {
      // Checked again at the moment of the move, so callers need not have asked before.
      const check = checkMove(entry, directoryPath)
      if (!check.isValid) return
      openTo(check.path)
      moveEntry(entry, check.path)
    },
    /** Where an entry may go, the top as an empty path. */
    listMoveTargets: (entry: EditorEntry): string[] =>
      ["", ...listDirectoryPaths(nodes)].filter((path) => checkMove(entry, path).isValid)
  }
}

/** Directories without files are the editor's own: the host need not know. */
const isHostAble = (callback: unknown, files: readonly EditorFile[], entry: EditorEntry): boolean =>
  callback !== undefined || filesOfEntry(files, entry).length === 0

/**
 * Walks all nodes, closed directories included, and names each directory before those inside it.
 */
const listDirectoryPaths = (nodes: readonly EditorTreeNode[]): string[] =>
  nodes.flatMap((node) =>
    node.type === "directory" ? [node.path, ...listDirectoryPaths(node.children)] : []
  )
