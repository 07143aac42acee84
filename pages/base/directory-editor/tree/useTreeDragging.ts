/*
 * Handles the drag events of the tree, from picking up an entry to moving it into a directory.
 * Starting a drag remembers the entry, hovering checks the move and marks the target, and dropping
 * hands over to the model. The remembered entry decides whether later events are taken at all, so
 * a drag that began elsewhere passes through untouched.
 */
import { useRef, useState, type DragEvent } from "react"
import type { EditorEntry } from "../EditorFile.ts"
import { parentPathOf } from "../paths/relativePaths.ts"
import { getTrustedTreeDragEntry, writeTreeDragEntry } from "./dragEntry.ts"
import type { DirectoryTreeModel } from "./useDirectoryTree.ts"

export interface DropTarget {
  /** Of a directory; empty for the top. */
  readonly path: string
  /**
   * An invalid target is kept too, so that state can tell a refused place from no place.
   */
  readonly isValid: boolean
}

export interface TreeDragging {
  readonly dropTarget: DropTarget | null
  readonly start: (event: DragEvent, entry: EditorEntry) => void
  /** Without an entry it is the room around the rows. */
  readonly over: (event: DragEvent, entry?: EditorEntry) => void
  readonly drop: (event: DragEvent, entry?: EditorEntry) => void
  readonly leave: (event: DragEvent) => void
  readonly end: () => void
}

/** Entries go from one directory into another. What comes from elsewhere is left alone. */
export function useTreeDragging({
  isReadOnly,
  checkMove,
  moveInto
}: Pick<DirectoryTreeModel, "isReadOnly" | "checkMove" | "moveInto">): TreeDragging {
  // A ref, as event handlers read it at once and nothing drawn depends on it.
  const draggedEntry = useRef<EditorEntry | null>(null)
  const [dropTarget, setDropTarget] = useState<DropTarget | null>(null)

  const end = (): void => {
    draggedEntry.current = null
    setDropTarget(null)
  }
  const trustedEntry = (dataTransfer: DataTransfer): EditorEntry | null =>
    getTrustedTreeDragEntry({ dataTransfer, draggedEntry: draggedEntry.current })
  /** Takes the event, if the drag is one of this tree. */
  const take = (event: DragEvent): boolean => {
    if (isReadOnly || !draggedEntry.current) return false
    // Without this the browser would not allow a drop. Stopping the event keeps the room around
    // the rows from handling it again as a drop at the top.
    event.preventDefault()
    event.stopPropagation()
    return true
  }

  return {
    dropTarget,
    start: ({ dataTransfer }, entry) => {
      // Clears what an earlier drag may have left if its end was never reported.
      end()
      dataTransfer.effectAllowed = isReadOnly ? "none" : "move"
      if (isReadOnly) return
      writeTreeDragEntry(dataTransfer, entry)
      draggedEntry.current = entry
    },
    over: (event, entry) => {
      if (!take(event)) return
      const path = directoryOf(entry)
      const { isValid } = checkMove(trustedEntry(event.dataTransfer), path)
      event.dataTransfer.dropEffect = isValid ? "move" : "none"
      // This event fires over and over while the pointer rests. Returning the last object avoids a
      // new render each time.
      setDropTarget((last) =>
        last?.path === path && last.isValid === isValid ? last : { path, isValid }
      )
    },
    drop: (event, entry) => {
      if (!take(event)) return
      // Must be read before the cleanup on the next line, which forgets the dragged entry.
      const dropped = trustedEntry(event.dataTransfer)
      end()
      if (dropped) moveInto(dropped, directoryOf(entry))
    },
    leave: ({ currentTarget, relatedTarget }) => {
      // Moving onto a child also fires a leave. Only when the pointer goes outside, or to no known
      // element, is the mark removed.
      if (!currentTarget.contains(relatedTarget as Node | null)) setDropTarget(null)
    },
    end
  }
}

/** On a file, a drop goes where the file lies. */
function directoryOf(entry: EditorEntry | undefined): string {
  // The room around the rows stands for the top. A drop on the file "docs/a.md" goes to "docs".
  if (!entry) return ""
  return entry.entryType === "directory" ? entry.path : parentPathOf(entry.path)
}
