import type { ReactNode } from "react"
import type { SpreadsheetSelection } from "../charts/selections.ts"

export interface WorkbookComment {
  readonly id: string
  readonly instruction: string
  readonly anchor: SpreadsheetSelection
}

/** Wishes for cells and charts. Whoever shows the workbook keeps them and gives them to the assistant. */
export interface WorkbookComments {
  /** That nobody has sent yet. */
  readonly comments: readonly WorkbookComment[]
  /** Whose box is open, also that of a new one. */
  readonly open: SpreadsheetSelection | null
  /** In which it is written. */
  readonly box: ReactNode
  /** Opens a box for a new one. */
  readonly select: (selection: SpreadsheetSelection) => void
  readonly openCommentBubble: (commentId: string) => void
  readonly closeOpenCommentBubble: () => void
}
