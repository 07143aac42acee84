/*
 * Carries the selection and the row actions from the document list down to the table's cells, so
 * that column definitions needn't pass them along. The hook throws outside a provider.
 */
import { createContext, use } from "react"
import type { LibraryDocument } from "#shared/service/library.ts"

/** What the rows of a library's files can do. */
export interface DocumentsState {
  readonly canEdit: boolean
  /**
   * Ids of chosen documents.
   */
  readonly selection: ReadonlySet<string>
  /**
   * Sets all the given ids to the same value.
   */
  readonly select: (ids: readonly string[], isSelected: boolean) => void
  readonly open: (id: string) => void
  readonly askForName: (document: LibraryDocument) => void
  readonly askToDelete: (ids: readonly string[]) => void
}

/**
 * Null marks a missing provider, which useDocuments turns into an error.
 */
export const DocumentsContext = createContext<DocumentsState | null>(null)

export function useDocuments(): DocumentsState {
  const state = use(DocumentsContext)
  if (!state) throw new Error("The files of a library stand within a DocumentsContext")
  return state
}
