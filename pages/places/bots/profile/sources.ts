import { isWebUrl } from "#shared/desktop/links/index.ts"
import type { SourceRecord } from "#shared/records/bots/botWorkspace.ts"

/** Something that a bot has read, as lists show it. */
export interface SourceRow {
  readonly key: string
  readonly kind: string
  readonly title: string
  readonly domain: string | null
  readonly connectorName: string | null
  readonly connectorIconUrl: string | null
  readonly threadId: string | null
  readonly threadName: string | null
  readonly seenAt: number
  readonly href: string | null
}

/** At most one for each source: as it was seen in a thread that is known, if it was. */
export function toSourceRows(
  sources: readonly SourceRecord[],
  threadNames: ReadonlyMap<string, string>
): readonly SourceRow[] {
  return sources.flatMap((source): readonly SourceRow[] => {
    const { uri, kind, href, sightings, connectorName, connectorIconUrl } = source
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
