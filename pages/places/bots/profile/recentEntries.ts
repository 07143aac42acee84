import type { SourceRecord } from "#shared/records/bots/botWorkspace.ts"
import type { RowView } from "../../../bots/documents/index.ts"
import { toSourceRows, type SourceRow } from "./sources.ts"

export type RecentEntry =
  | { readonly kind: "document"; readonly file: RowView; readonly at: number }
  | { readonly kind: "source"; readonly source: SourceRow; readonly at: number }

const RECENT_ACTIVITY_LIMIT = 5

/** What a bot has written and read, the last first. */
export function recentEntries(
  rows: readonly RowView[],
  sources: readonly SourceRecord[],
  threadNames: ReadonlyMap<string, string>
): readonly RecentEntry[] {
  const documents = rows.map((file): RecentEntry => ({
    kind: "document",
    file,
    at: file.activityAt
  }))
  const read = sources.flatMap((record): readonly RecentEntry[] => {
    const [source] = toSourceRows([record], threadNames)
    // One that leads nowhere tells nothing here.
    if (!source || (source.href === null && source.threadId === null)) return []
    return [{ kind: "source", source, at: record.sightings[0]!.seenAt }]
  })
  return [...documents, ...read]
    .toSorted((one, other) => other.at - one.at)
    .slice(0, RECENT_ACTIVITY_LIMIT)
}
