/*
 * Carries a dragged entry through the browser's drag data as JSON and decides on reading whether
 * the drag belongs to this tree. The string is parsed into a status first, and that status is then
 * weighed against the entry that the tree remembers.
 */
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import type { EditorEntry } from "../EditorFile.ts"
import { validateDirectoryEditorPath } from "../paths/validateDirectoryEditorPath.ts"

export const TREE_DRAG_DATA_TYPE = "application/x-oska-directory-entry"

export type TreeDragRead =
  | { readonly status: "missing" }
  | { readonly status: "invalid" }
  | { readonly status: "valid"; readonly entry: EditorEntry }

export function writeTreeDragEntry(
  dataTransfer: Pick<DataTransfer, "setData">,
  { entryType, path }: EditorEntry
): void {
  dataTransfer.setData(TREE_DRAG_DATA_TYPE, JSON.stringify({ entryType, path }))
}

export function readTreeDragEntryFromDataTransfer(
  dataTransfer: Pick<DataTransfer, "getData">
): TreeDragRead {
  const value = dataTransfer.getData(TREE_DRAG_DATA_TYPE)
  // An empty string means that the browser shows no data of this type, which must stay distinct
  // from data that is malformed.
  if (!value) return { status: "missing" }
  const entry = parseTreeDragEntry(value)
  return entry ? { status: "valid", entry } : { status: "invalid" }
}

export function parseTreeDragEntry(value: string): EditorEntry | null {
  const record = parseJson(value)
  if (typeof record !== "object" || record === null) return null
  // The fields are unknown until checked. An array gets this far too, but fails on the entry type.
  const { entryType, path } = record as Partial<Record<keyof EditorEntry, unknown>>
  if (entryType !== "file" && entryType !== "directory") return null
  if (typeof path !== "string" || !validateDirectoryEditorPath(path).isValid) return null
  return { entryType, path }
}

export interface TrustedDragInput {
  readonly dataTransfer: Pick<DataTransfer, "getData"> | null
  /** What this tree has started to drag. */
  readonly draggedEntry: EditorEntry | null
}

/**
 * What is dragged, when it comes from this tree. Browsers hide the data until the drop: until then the
 * tree's own memory counts.
 */
export function getTrustedTreeDragEntry({
  dataTransfer,
  draggedEntry
}: TrustedDragInput): EditorEntry | null {
  const read = dataTransfer ? readTreeDragEntryFromDataTransfer(dataTransfer) : undefined
  if (!read || read.status === "missing") return draggedEntry
  // Readable data without a remembered entry comes from another tree or page.
  if (read.status === "invalid" || !draggedEntry) return null
  const { entryType, path } = read.entry
  // Both fields must match, as a file and a directory can share a path. The remembered object
  // itself is returned, not the parsed copy.
  return entryType === draggedEntry.entryType && path === draggedEntry.path ? draggedEntry : null
}
