/*
 * Lists what a reader should know beside the figures: their age first, then what was skipped or
 * not measured. The age is left out during a refresh, while the counts stay, as they still
 * describe the figures shown.
 */
import type { StorageSnapshot, StorageUsage } from "#shared/desktop/local-code-storage/rpc.ts"
import { formatSince } from "./formatSince.ts"

/** What has to be known about the figures. Each is worded by the text of its key. */
export type SummaryNote =
  | { readonly key: "updated_just_now" }
  | { readonly key: "updated"; readonly since: string }
  | { readonly key: "skipped" | "not_measured_total"; readonly count: number }

const JUST_NOW_MS = 60_000

export function summaryNotes(
  { status }: Pick<StorageUsage, "status">,
  { measuredAt, skippedEntryCount, notMeasuredCount }: StorageSnapshot,
  nowMs: number,
  locale: string
): readonly SummaryNote[] {
  const notes: SummaryNote[] = []
  if (status !== "refreshing") {
    // Below one minute there is no number: 59,999 ms is just now, while 60,000 ms already reads "1
    // minute ago".
    const isJustNow = nowMs - measuredAt < JUST_NOW_MS
    if (isJustNow) notes.push({ key: "updated_just_now" })
    else notes.push({ key: "updated", since: formatSince(measuredAt, nowMs, locale) })
  }
  if (skippedEntryCount > 0) notes.push({ key: "skipped", count: skippedEntryCount })
  if (notMeasuredCount > 0) notes.push({ key: "not_measured_total", count: notMeasuredCount })
  return notes
}
