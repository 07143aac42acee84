/*
 * Sorts documents by their extension for the kind filter of a bot's list.
 */
import type { RowView } from "../../../bots/documents/index.ts"

export const documentKinds = ["all", "text", "table", "picture", "pdf", "page", "other"] as const
export type DocumentKind = (typeof documentKinds)[number]

const endings: readonly (readonly [kind: DocumentKind, endings: RegExp])[] = [
  ["text", /^(?:md|markdown|txt|log|json|yaml|yml)$/],
  ["table", /^(?:csv|tsv|xlsx?)$/],
  ["picture", /^(?:png|jpe?g|gif|webp|svg|avif)$/],
  ["pdf", /^pdf$/],
  ["page", /^html?$/]
]

/**
 * Both "xls" and "xlsx" give "table"; an empty or unknown extension gives "other", and "all" is
 * never returned.
 */
export const kindOfDocument = ({ extension }: Pick<RowView, "extension">): DocumentKind =>
  endings.find(([, known]) => known.test(extension))?.[0] ?? "other"
