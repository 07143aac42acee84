import { IconFile } from "../../../../base/design-system/index.ts"
import { SelectionLayoutDisplay } from "./ChatInputPanel.tsx"
import { LabelPlaceholder } from "./LabelPlaceholder.tsx"

export interface LibraryDocument {
  readonly id: string
  readonly libraryId: string
  readonly name: string
  readonly mimeType: string
}

export interface DocumentSelectionItemProps extends LibraryDocument {
  /** The document is still to come. */
  readonly placeholder?: boolean | undefined
  readonly onSelectDocument?: ((document: LibraryDocument) => void) | undefined
}

/**
 * The rest collects just the document's fields, so the callback gets a record without
 * `placeholder` or the callback itself.
 */
export function DocumentSelectionItem({
  placeholder = false,
  onSelectDocument,
  ...document
}: DocumentSelectionItemProps) {
  const row = (
    <SelectionLayoutDisplay disabled={placeholder}>
      <IconFile aria-hidden size={16} className="shrink-0 text-muted" />
      <span className="min-w-0 flex-1 truncate">
        {placeholder ? <LabelPlaceholder /> : document.name}
      </span>
    </SelectionLayoutDisplay>
  )
  // A placeholder never becomes a button, even with a callback, since it has no real document to
  // hand over.
  if (placeholder || !onSelectDocument) return row
  return (
    <button
      type="button"
      onClick={() => onSelectDocument(document)}
      className="w-full rounded-control hover:bg-state-hover"
    >
      {row}
    </button>
  )
}

/**
 * The empty strings only satisfy the required fields; with `placeholder` set, the name isn't
 * drawn.
 */
export const DocumentSkeletonItem = () => (
  <DocumentSelectionItem placeholder id="" libraryId="" name="" mimeType="" />
)
