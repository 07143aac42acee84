/*
 * Shows what a search found, as a card with one row for each hit. Both kinds of search end in
 * SearchHits: WebSearchDetails first reshapes its results and marks them with the corpus "site",
 * while UnifiedSearchDetails hands its hits on as they are. In a row, the parsed address decides
 * whether there is a link, a host name at the end and a host for the icon. The Favicon component
 * comes from useStepHost, so the surroundings choose how it is drawn.
 */
import type { MouseEventHandler, ReactNode } from "react"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import type { SearchPicture, SearchResult } from "../HarnessStep.ts"
import { SourceIcon } from "../icons/SourceIcon.tsx"
import { StepLink, useStepHost } from "../StepHost.tsx"
import type { UnifiedSearchHit } from "../tool-steps/toolResults.ts"
import { withKeys } from "../withKeys.ts"
import { DetailsCard } from "./DetailsCard.tsx"
import { WebSearchImageGallery } from "./WebSearchImageGallery.tsx"

interface WebSearchDetailsProps {
  readonly query?: string | undefined
  readonly results?: readonly SearchResult[] | undefined
  readonly images?: readonly SearchPicture[] | undefined
  readonly onLinkClick?: MouseEventHandler<HTMLAnchorElement> | undefined
}

/**
 * One array for all renders, so that the gallery gets the same reference each time there are no
 * images.
 */
const noImages: readonly SearchPicture[] = []

export function WebSearchDetails({
  query,
  results,
  images = noImages,
  onLinkClick
}: WebSearchDetailsProps) {
  // Missing results count as none: the list is empty then, while the query and the pictures still
  // show.
  const hits = (results ?? []).map(({ title, url, favicon }) => ({
    title,
    url,
    favicon,
    corpus: "site"
  }))
  return (
    <SearchCard query={query}>
      <WebSearchImageGallery images={images} />
      <SearchHits hits={hits} onLinkClick={onLinkClick} />
    </SearchCard>
  )
}

interface UnifiedSearchDetailsProps extends Pick<WebSearchDetailsProps, "onLinkClick"> {
  readonly hits: readonly UnifiedSearchHit[]
}

export function UnifiedSearchDetails(props: UnifiedSearchDetailsProps) {
  return (
    <SearchCard>
      <SearchHits {...props} />
    </SearchCard>
  )
}

interface SearchCardProps {
  readonly query?: string | undefined
  readonly children: ReactNode
}

const SearchCard = ({ query, children }: SearchCardProps) => (
  <DetailsCard>
    {query && (
      <p dir="auto" className="pb-1 text-muted">
        {query}
      </p>
    )}
    {children}
  </DetailsCard>
)

interface SearchHitsProps {
  readonly hits: readonly {
    readonly corpus: string
    readonly title: string
    /**
     * Null for a hit that has no address; its title is then drawn as plain text.
     */
    readonly url: string | null
    readonly favicon?: string | null | undefined
  }[]
  readonly onLinkClick?: MouseEventHandler<HTMLAnchorElement> | undefined
}

function SearchHits({ hits, onLinkClick }: SearchHitsProps) {
  const { Favicon } = useStepHost()
  // React needs keys that differ among siblings, yet hits without an address all give "" here.
  // Telling them apart is left to withKeys.
  return (
    <ul>
      {withKeys(hits, ({ url }) => url ?? "").map(([key, { corpus, title, url, favicon }]) => {
        // An address from which parseWebUrl makes nothing is treated like a missing one: the title
        // stays, without link or host name. The link uses the parsed `href`, not the raw text.
        const webUrl = url === null ? null : parseWebUrl(url)
        return (
          <li key={key} className="flex min-h-6.5 items-center gap-2">
            <span className="flex size-4 shrink-0 items-center justify-center text-subtle">
              <SourceIcon
                source={corpus}
                hostname={webUrl?.hostname ?? null}
                renderFavicon={(hostname) => (
                  <Favicon hostname={hostname} iconUrl={favicon ?? undefined} />
                )}
              />
            </span>
            <span dir="auto" className="min-w-0 truncate">
              {webUrl ? (
                <StepLink href={webUrl.href} onClick={onLinkClick}>
                  {title}
                </StepLink>
              ) : (
                title
              )}
            </span>
            {webUrl && (
              <span className="ms-auto max-w-2/5 shrink-0 truncate text-subtle">
                {webUrl.hostname.replace(/^www\./, "")}
              </span>
            )}
          </li>
        )
      })}
    </ul>
  )
}
