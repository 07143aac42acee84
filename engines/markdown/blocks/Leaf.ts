import type { BlockNode } from "../MarkdownNode.ts"

/** A block that holds text, while it is open. */
export interface Leaf {
  /** Offset of the block in the source. */
  readonly startOffset: number
  /** Its kind when a diagnostic tells that the text has not closed it. */
  readonly unfinishedKind?: string
  /** Another line belongs to the block; `text` is what has come of it. */
  startLine(text: string): void
  /** More of the current line. */
  append(text: string): void
  endLine(): void
  /** The node as it is while the text goes on; none while nothing of it can be shown. */
  preview(): BlockNode | null
  /** Finishes the block and gives it to its parent. */
  close(): void
}
