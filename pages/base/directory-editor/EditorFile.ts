/** A text file as the host keeps it. The host may attach more. */
export interface EditorFile {
  /** From the directory that is edited, with slashes between the names. */
  readonly path: string
  readonly content: string
  /** Stands for the name in the tree. */
  readonly displayName?: string | undefined
  /** Shown while the file is empty. */
  readonly placeholder?: string | undefined
  readonly validationState?: "error" | undefined
  readonly capabilities?: EditorFileCapabilities | undefined
}

/** What people may do with a file: everything that is not false. */
export interface EditorFileCapabilities {
  readonly canDelete?: boolean | undefined
  readonly canEdit?: boolean | undefined
  readonly canMove?: boolean | undefined
  readonly canRename?: boolean | undefined
  readonly canSelect?: boolean | undefined
}

export type EditorEntryType = "file" | "directory"

export interface EditorEntry {
  readonly entryType: EditorEntryType
  readonly path: string
}
