/*
 * Turns events that bubble up from the rows into changes of the tree, the chosen file and the
 * focus. A listener finds its row by the nearest `data-key` around the event's target and looks
 * that key up in `rows`, so it needs no row of its own. Clicks end in the same press as Enter and
 * Space, while drags go to the dragging hook together with the entry at that place.
 */
import type { DragEvent, KeyboardEvent, MouseEvent, SyntheticEvent } from "react"
import type { ActiveFile } from "../active-file/useActiveFile.ts"
import type { EditorEntry } from "../EditorFile.ts"
import type { EditorTreeNode } from "./buildDirectoryEditorFileTree.ts"
import { findNextRow } from "./findNextRow.ts"
import { toEntry, type NodeRow } from "./treeRows.ts"
import type { DirectoryTreeModel } from "./useDirectoryTree.ts"
import { useTreeDragging } from "./useTreeDragging.ts"

export interface TreeEventsOptions {
  readonly tree: DirectoryTreeModel
  readonly active: ActiveFile
  readonly rows: readonly NodeRow[]
  readonly setFocusedKey: (key: string) => void
  readonly focusRow: (key: string) => void
  readonly askToDelete: (entry: EditorEntry) => void
}

/**
 * What clicks, keys and drags do to the rows. They share their listeners, so that a change of one file
 * draws one row again.
 */
export function useTreeEvents({
  tree,
  active,
  rows,
  setFocusedKey,
  focusRow,
  askToDelete
}: TreeEventsOptions) {
  const { closedPaths } = tree
  const dragging = useTreeDragging(tree)

  const pressNode = (node: EditorTreeNode): void => {
    // The wanted state is the present one reversed: a directory in `closedPaths` passes true, an
    // open one false.
    if (node.type === "directory") tree.setOpen(node.path, closedPaths.has(node.path))
    else if (node.file.capabilities?.canSelect !== false) active.select(node.path)
  }
  const nodeAt = (event: SyntheticEvent): EditorTreeNode | undefined => {
    const keyHere = rowKeyAt(event)
    return rows.find(({ key }) => key === keyHere)?.node
  }
  const entryAt = (event: SyntheticEvent): EditorEntry | undefined => {
    const node = nodeAt(event)
    return node && toEntry(node)
  }
  const pressKey = (event: KeyboardEvent): void => {
    const keyHere = rowKeyAt(event)
    // Outside a row this is -1, so `node` is undefined and the key is left alone.
    const index = rows.findIndex(({ key }) => key === keyHere)
    const node = rows[index]?.node
    if (!node || event.ctrlKey || event.metaKey || event.altKey) return
    const { key } = event
    const isOpen = !closedPaths.has(node.path)
    // ArrowLeft counts as a press only on an open directory, ArrowRight only on a closed one. The
    // other way round they move the focus below.
    const isToggle = node.type === "directory" && key === (isOpen ? "ArrowLeft" : "ArrowRight")
    if (isToggle || key === "Enter" || key === " ") pressNode(node)
    else if (key === "F2") tree.startRename(toEntry(node))
    else if (key === "Delete") askToDelete(toEntry(node))
    else {
      // An open directory leads on to what lies in it.
      const isInto = key === "ArrowRight" && node.type === "directory" && node.children.length > 0
      // ArrowRight on a closed directory never comes this far, because `isToggle` has taken it.
      const next = findNextRow(rows, index, isInto ? "ArrowDown" : key)
      if (!next) return
      focusRow(next.key)
    }
    // A key that found no next row has returned before this, and keeps what the browser does with
    // it.
    event.preventDefault()
  }
  const listeners = {
    onClick: (event: MouseEvent): void => {
      const node = nodeAt(event)
      if (node) pressNode(node)
    },
    onKeyDown: pressKey,
    onFocus: (event: SyntheticEvent): void => {
      const key = rowKeyAt(event)
      // The field in which a name is typed is no row.
      if (key !== undefined) setFocusedKey(key)
    },
    onDragStart: (event: DragEvent): void => {
      const entry = entryAt(event)
      if (entry) dragging.start(event, entry)
    },
    // Unlike a start, this is passed on without an entry too, when the pointer is over no row.
    onDragOver: (event: DragEvent): void => dragging.over(event, entryAt(event)),
    onDrop: (event: DragEvent): void => dragging.drop(event, entryAt(event)),
    onDragLeave: dragging.leave,
    onDragEnd: dragging.end
  }
  return { listeners, entryAt, dropTarget: dragging.dropTarget }
}

const rowKeyAt = ({ target }: { readonly target: EventTarget }): string | undefined =>
  target instanceof Element ? target.closest<HTMLElement>("[data-key]")?.dataset["key"] : undefined
