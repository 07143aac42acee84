import type { SourceRecord } from "#shared/records/bots/botWorkspace.ts"
import type { RowView } from "../../../bots/documents/index.ts"
import { toSourceRows, type SourceRow, type SourceRowsContext } from "./sources.ts"

export type RecentEntry =
  | { readonly kind: "document"; readonly file: RowView; readonly at: number }
  | { readonly kind: "source"; readonly source: SourceRow; readonly at: number }

const RECENT_ACTIVITY_LIMIT = 5

/** What a bot has written and read, the last first. */
export function recentEntries(
  rows: readonly RowView[],
  sources: readonly SourceRecord[],
  context: SourceRowsContext
): readonly RecentEntry[] {
  const documents = rows.map((file): RecentEntry => ({
    kind: "document",
    file,
    at: file.activityAt
  }))
  const read = sources.flatMap((record): readonly RecentEntry[] => {
    const [source] = toSourceRows([record], context)
    // One that leads nowhere tells nothing here.
    if (!source || source.open.kind === "none") return []
    return [{ kind: "source", source, at: record.sightings[0]!.seenAt }]
  })
  return [...documents, ...read]
    .toSorted((one, other) => other.at - one.at)
    .slice(0, RECENT_ACTIVITY_LIMIT)
}

/** Of documents that are called the same, the ending tells which is which. */
export const recentTitleOf = (
  { path, title, fileName }: RowView,
  entries: readonly RecentEntry[]
): string => {
  const hasNamesake = entries.some(
    (other) => other.kind === "document" && other.file.title === title && other.file.path !== path
  )
  return hasNamesake ? fileName : title
}
