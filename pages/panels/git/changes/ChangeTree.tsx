/*
 * Shows a list of changes as a file tree. Each change is first filed under a row path, which names
 * its entry in the tree and later turns a selected or right-clicked row back into its change.
 * Which folders are closed lives in the panel memory, not here, so several trees can share one set
 * as long as their names differ.
 */
import { useMemo, type ReactNode } from "react"
import type { GitChange } from "#shared/desktop/modules/index.ts"
import { SivoFileTree, type FileTreeEntry } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import { useRemembered, type PanelMemory } from "../panel/panelMemory.ts"
import { displayPathOf, isFolderEntry } from "./changeFolders.ts"
import { CHANGE_KIND_MESSAGES, describeChange } from "./describeChange.ts"

export interface ChangeTreeProps {
  readonly t: ModuleTranslator
  readonly label: string
  /** Tells its closed folders from those of other trees. */
  readonly name: string
  readonly memory: PanelMemory
  readonly changes: readonly GitChange[]
  /** All that hold a change. */
  readonly folders: readonly string[]
  readonly selectedPath: string | undefined
  /** Null when anything but a single change is selected. */
  readonly onSelect: (change: GitChange | null) => void
  readonly renderMenu?: ((change: GitChange) => ReactNode) | undefined
}

/** Changed files in their folders, which are open until somebody closes them. */
export function ChangeTree({
  t,
  label,
  name,
  memory,
  changes,
  folders,
  selectedPath,
  onSelect,
  renderMenu
}: ChangeTreeProps) {
  const [closedFolders, setClosedFolders] = useRemembered(memory, "closedFolders")
  const keyOf = (folder: string) => `${name}:${folder}`
  const rows = useMemo(() => nameRows(changes, folders), [changes, folders])
  const entries = useMemo(
    () => Array.from(rows, ([path, change]) => toTreeEntry(t, path, change)),
    [t, rows]
  )
  // The closed folders are what is remembered, so a folder that turns up later starts open.
  const openFolders = folders.filter((folder) => !closedFolders.has(keyOf(folder)))
  // The selection is known by git's path, the tree by row path: a change at "sub/" has the row
  // "sub". A path that has left the changes selects nothing.
  const selectedRow = useMemo(
    () => [...rows].find(([, { path }]) => path === selectedPath)?.[0],
    [rows, selectedPath]
  )
  return (
    <SivoFileTree
      fitsRows
      joinsLoneFolders
      label={label}
      entries={entries}
      initialExpandedPaths={openFolders}
      expandedPaths={openFolders}
      onExpandedChange={(folder, isOpen) => {
        const closed = new Set(closedFolders)
        if (isOpen) closed.delete(keyOf(folder))
        else closed.add(keyOf(folder))
        setClosedFolders(closed)
      }}
      selectedPaths={selectedRow === undefined ? [] : [selectedRow]}
      onSelectionChange={(paths) => {
        // The row of a folder above the changes isn't a key of the map, so choosing it gives null,
        // as do no rows or several.
        const [path = ""] = paths
        onSelect((paths.length === 1 && rows.get(path)) || null)
      }}
      renderContextMenu={
        renderMenu &&
        (({ path }) => {
          const change = rows.get(path)
          return change && renderMenu(change)
        })
      }
    />
  )
}

/** Takes no room, and no name has it at its end. */
const WORD_JOINER = "\u2060"

/** By its path in the tree, each change. A file can have given way to a folder with its name. */
function nameRows(
  changes: readonly GitChange[],
  folders: readonly string[]
): ReadonlyMap<string, GitChange> {
  // With a deleted file "lib" beside a new "lib/a.ts", the folders hold "lib", so the file's row
  // gets the joiner and the folder keeps the plain name. Without it both would claim one path in
  // the tree.
  const taken = new Set(folders)
  return new Map(
    changes.map((change) => {
      const path = displayPathOf(change)
      return [taken.has(path) ? path + WORD_JOINER : path, change]
    })
  )
}

/**
 * Fewer marks are used than git has kinds, so a copy looks like an added file; the description
 * still names the exact kind.
 */
const marks = {
  added: "added",
  modified: "modified",
  deleted: "deleted",
  renamed: "renamed",
  copied: "added",
  type_changed: "modified",
  conflicted: "modified"
} as const satisfies Record<GitChange["kind"], string>

function toTreeEntry(t: ModuleTranslator, path: string, change: GitChange): FileTreeEntry {
  const description = describeChange(t, change, t(CHANGE_KIND_MESSAGES[change.kind]))
  return {
    path,
    kind: isFolderEntry(change) ? "directory" : "file",
    change: { kind: marks[change.kind], description }
  }
}
