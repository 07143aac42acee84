import type { UserNote } from "#shared/records/bots/userMessages.ts"

/** What a chip in a message stands for. */
export type ChipSource =
  /** A passage of a document or of a message. */
  | { readonly kind: "quote"; readonly note: UserNote }
  /** One of the bot's documents. */
  | { readonly kind: "document"; readonly path: string }
  | { readonly kind: "file"; readonly name: string }

/** A message in its order: what was typed, and the chips between. */
export type MessageWords = readonly (string | ChipSource)[]
