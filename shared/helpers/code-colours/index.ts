/** What a piece of code is. The design has a colour for each kind but the first, `--code-keyword`. */
export const codeKinds = ["plain", "keyword", "string", "number", "function", "comment"] as const

/**
 * The colours of one line: the length of a piece, its place in `codeKinds`, the length of the next, and
 * so on. What follows the last piece is plain.
 */
export type LineColours = readonly number[]

/** Text that was added to a block of code, or that the block is gone. */
export type CodeChange =
  | { readonly block: number; readonly language: string; readonly added: string }
  | { readonly block: number; readonly isGone: true }

/** The colours of the lines that a change has added or gone on with. */
export interface ColouredLines {
  readonly block: number
  readonly firstLine: number
  readonly lines: readonly LineColours[]
}
