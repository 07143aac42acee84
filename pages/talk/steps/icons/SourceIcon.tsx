/*
 * Shows where a search result comes from, and how many there are. A known source has a fixed icon;
 * any other is taken for a site, whose icon the caller draws.
 */
import type { ReactNode } from "react"
import {
  IconBooks,
  IconGlobe,
  IconMagnifier,
  IconNewspaper,
  SivoTypographySpan,
  type IconComponent
} from "../../../base/design-system/index.ts"

/**
 * `Partial` makes a lookup possibly undefined, so that `SourceIcon` has to handle sites.
 */
const sourceIcons: Readonly<Partial<Record<string, IconComponent>>> = {
  web: IconGlobe,
  news: IconNewspaper,
  user_library: IconBooks
}

interface SourceIconProps {
  readonly hostname: string | null
  /** Draws the icon of a site, 14 pixels large. */
  readonly renderFavicon: (hostname: string) => ReactNode
  /** "web", "news", "user_library", or a site of its own. */
  readonly source: string
}

export function SourceIcon({ hostname, renderFavicon, source }: SourceIconProps) {
  const Icon = sourceIcons[source]
  if (Icon) return <Icon size={16} aria-hidden />
  // Without a hostname there is no site to draw, so a magnifier stands in.
  return hostname ? renderFavicon(hostname) : <IconMagnifier size={16} aria-hidden />
}

export function SourceCount({ count }: { readonly count: number }) {
  return (
    <SivoTypographySpan size="xs" variant="muted" className="tabular-nums">
      {count}
    </SivoTypographySpan>
  )
}
