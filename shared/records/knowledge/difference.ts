import type { BlockNode, Root } from "#engines/markdown/index.ts"

/** Around a block that cannot be marked itself, such as a table. */
export const DIFF_BLOCK_NODE_TYPE = "knowledgeDiffBlock"
/** Around the words that differ. */
export const DIFF_WORD_NODE_TYPES = {
  added: "knowledgeAddedWord",
  removed: "knowledgeRemovedWord"
} as const
/** The property by which a changed block says what became of it. */
export const DIFF_PROPERTY = "data-knowledge-diff"

export type ChangeKind = keyof typeof DIFF_WORD_NODE_TYPES

/** Two versions of a document. */
export interface DifferenceQuestion {
  readonly oldContent: string
  readonly newContent: string
  /** Names the file in the patch. */
  readonly path: string
}

/** An answer comes in pieces: a page that takes a long document in at once stands still meanwhile. */
export type DifferencePart = { readonly blocks: readonly BlockNode[] } | Pick<Difference, "patch">

export interface Difference {
  /** The document with its changes marked. */
  readonly root: Root
  /** The same as a unified patch; empty where only white space differs. */
  readonly patch: string
}
