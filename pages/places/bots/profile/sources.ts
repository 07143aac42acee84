import { useMemo } from "react"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { SourceRecord } from "#shared/records/bots/botWorkspace.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { connectorTitle } from "../../../parts/connectors/index.ts"
import { formatAge, useDatesCopy, type DatesCopy } from "../../../parts/schedules/index.ts"

/** Something that a bot has read, as lists show it. */
export interface SourceRow {
  readonly key: string
  readonly kind: string
  readonly title: string
  readonly domain: string | null
  readonly connector: string | null
  readonly connectorName: string | null
  readonly connectorIconUrl: string | null
  readonly threadName: string | null
  readonly age: string
  /** The age, with the thread in which it was read where that is known. */
  readonly seen: string
  readonly backlink: SourceBacklink | null
  readonly open: OpenSource
}

/** Leads to the thread that has read it. */
interface SourceBacklink {
  readonly threadId: string
  readonly label: string
}

type OpenSource =
  | { readonly kind: "link"; readonly href: string }
  | { readonly kind: "thread"; readonly threadId: string }
  | { readonly kind: "none" }

/** What rows of sources tell besides the sources themselves. */
export interface SourceRowsContext {
  /** Of the threads that the view knows, by id. */
  readonly threadNames: ReadonlyMap<string, string>
  readonly now: number
  readonly dates: DatesCopy
  readonly seenIn: (thread: string) => string
}

export function useSourceRowsContext({
  orchestrator,
  threads
}: Pick<BotStateView, "orchestrator" | "threads">): SourceRowsContext {
  const t = useTranslations("Bots.profile")
  const now = useNow()
  const dates = useDatesCopy()
  return useMemo(
    () => ({
      threadNames: new Map([orchestrator, ...threads].map(({ id, title }) => [id, title])),
      now,
      dates,
      seenIn: (thread) => t("seen_in", { thread })
    }),
    [orchestrator, threads, now, dates, t]
  )
}

/** At most one for each source: as it was seen in a thread that is known, if it was. */
export function toSourceRows(
  sources: readonly SourceRecord[],
  { threadNames, now, dates, seenIn }: SourceRowsContext
): readonly SourceRow[] {
  return sources.flatMap((source): readonly SourceRow[] => {
    const { uri, kind, sightings, connector, connectorName, connectorIconUrl } = source
    const sighting = sightings.find(({ threadId }) => threadNames.has(threadId)) ?? sightings[0]
    if (!sighting) return []
    const { threadId, seenAt } = sighting
    const threadName = threadNames.get(threadId) ?? null
    const backlink = threadName === null ? null : { threadId, label: seenIn(threadName) }
    const age = formatAge(seenAt, now, dates)
    const href = webAddressOf(source)
    return [
      {
        key: uri,
        kind,
        ...(kind === "web"
          ? webTitleOf(href, source.title)
          : { title: source.title, domain: null }),
        connector,
        connectorName,
        connectorIconUrl,
        threadName,
        age,
        seen: backlink ? `${backlink.label} · ${age}` : age,
        backlink,
        open: openSource(href, backlink)
      }
    ]
  })
}

function webAddressOf({ href }: SourceRecord): string | null {
  const address = href === null ? null : URL.parse(href)
  return address && isWebUrl(address) ? address.href : null
}

function openSource(href: string | null, backlink: SourceBacklink | null): OpenSource {
  if (href !== null) return { kind: "link", href }
  return backlink ? { kind: "thread", threadId: backlink.threadId } : { kind: "none" }
}

/** What a row has no room for. `directoryName` is what the directory of connectors calls the row's. */
export function sourceHoverTitle(
  { kind, title, domain, open, seen, connector, connectorName }: SourceRow,
  directoryName: string | null
): string {
  const through =
    kind === "web" ? null : connectorTitle({ connector, connectorName, directoryName })
  const lines = [
    [title, domain].filter(Boolean).join(" · "),
    open.kind === "link" && open.href,
    [through, seen].filter(Boolean).join(" · ")
  ]
  return lines.filter(Boolean).join("\n")
}

const withoutWww = (name: string): string => name.replace(/^www\./, "")

/** A page that has no title, or only its site's, is called by its site. */
export function webTitleOf(
  href: string | null,
  title: string
): { readonly title: string; readonly domain: string | null } {
  if (href === null) return { title, domain: null }
  const site = withoutWww(new URL(href).hostname)
  const known = withoutWww(title.trim().toLowerCase())
  return known === "" || known === site.toLowerCase()
    ? { title: site, domain: null }
    : { title, domain: site }
}
