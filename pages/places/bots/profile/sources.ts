import { isWebUrl } from "#shared/desktop/links/index.ts"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { SourceRecord } from "#shared/records/bots/botWorkspace.ts"
import { connectorTitle } from "../../../parts/connectors/index.ts"

/** Something that a bot has read, as lists show it. */
export interface SourceRow {
  readonly key: string
  readonly kind: string
  readonly title: string
  readonly domain: string | null
  readonly connector: string | null
  readonly connectorName: string | null
  readonly connectorIconUrl: string | null
  readonly threadId: string | null
  readonly threadName: string | null
  readonly seenAt: number
  readonly href: string | null
}

export const threadNamesOf = ({
  orchestrator,
  threads
}: Pick<BotStateView, "orchestrator" | "threads">): ReadonlyMap<string, string> =>
  new Map([orchestrator, ...threads].map(({ id, title }) => [id, title]))

/** At most one for each source: as it was seen in a thread that is known, if it was. */
export function toSourceRows(
  sources: readonly SourceRecord[],
  threadNames: ReadonlyMap<string, string>
): readonly SourceRow[] {
  return sources.flatMap((source): readonly SourceRow[] => {
    const { uri, kind, href, sightings, connector, connectorName, connectorIconUrl } = source
    const sighting = sightings.find(({ threadId }) => threadNames.has(threadId)) ?? sightings[0]
    if (!sighting) return []
    const address = href === null ? null : URL.parse(href)
    const link = address && isWebUrl(address) ? address.href : null
    const { title, domain } =
      kind === "web" ? webTitleOf(link, source.title) : { title: source.title, domain: null }
    const threadName = threadNames.get(sighting.threadId) ?? null
    return [
      {
        key: uri,
        kind,
        title,
        domain,
        connector,
        connectorName,
        connectorIconUrl,
        threadId: threadName === null ? null : sighting.threadId,
        threadName,
        seenAt: sighting.seenAt,
        href: link
      }
    ]
  })
}

/** What a row has no room for. `seen` tells when and where it was read. */
export function sourceHoverTitle(
  { kind, title, domain, href, connector, connectorName }: SourceRow,
  seen: string
): string {
  const through =
    kind === "web" ? null : connectorTitle({ connector, connectorName, directoryName: null })
  const lines = [
    [title, domain].filter(Boolean).join(" · "),
    href,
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
