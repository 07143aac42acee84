import type { SivoBadgeProps } from "../../../base/design-system/index.ts"

type Label = "indexing" | "indexed" | "skipped" | "failed" | "unknown"

/** By the service's names for what became of a page. */
const CRAWL_ENTRY_STATE_LABELS: ReadonlyMap<string, Label> = new Map([
  ["indexing", "indexing"],
  ["indexed", "indexed"],
  ["skipped", "skipped"],
  ["failed", "failed"]
])

export const STATE_BADGE_VARIANT: Readonly<Partial<Record<Label, SivoBadgeProps["color"]>>> = {
  indexing: "blue",
  indexed: "green"
}

/** The service may learn new ones. */
export const getCrawlEntryLabel = (state: string): Label =>
  CRAWL_ENTRY_STATE_LABELS.get(state) ?? "unknown"
