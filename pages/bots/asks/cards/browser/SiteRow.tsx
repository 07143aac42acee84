import {
  IconGlobe,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../../base/design-system/index.ts"
import { hrefLogo, ProviderLogoIcon } from "../../../../parts/connectors/index.ts"
import { plain } from "../../words/browserSteps.ts"
import { BreathingDot } from "./BreathingDot.tsx"

interface SiteProps {
  /** The host. Null where the browser is nowhere yet. */
  readonly site: string | null
}

/** Nobody outside is asked for a picture: that would tell where a bot is. */
export function SiteIcon({ site }: SiteProps) {
  const logo = site === null ? undefined : hrefLogo(`https://${site}`)
  return logo ? <ProviderLogoIcon logo={logo} size={16} /> : <IconGlobe size={16} aria-hidden />
}

export interface SiteMarkProps extends SiteProps {
  /** The bot's browser is open there. */
  readonly isLive?: boolean
}

export const SiteMark = ({ site, isLive = false }: SiteMarkProps) => (
  <span className="relative shrink-0">
    <SiteIcon site={site} />
    {isLive && (
      <BreathingDot
        data-testid="oska-bot-browser-live-dot"
        className="absolute -end-0.5 -bottom-0.5 ring-2 ring-(--bg-card)"
      />
    )}
  </span>
)

/** A site by its name, which is cut where there is no room for it. */
export function SiteRow({ site, isLive = false }: SiteMarkProps & { readonly site: string }) {
  const name = plain(site)
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <span className="flex w-fit max-w-full items-center gap-2 text-muted">
          <SiteMark site={site} isLive={isLive} />
          <bdi className="min-w-0 truncate">{name}</bdi>
        </span>
      </SivoTooltipTrigger>
      <SivoTooltipContent>{name}</SivoTooltipContent>
    </SivoTooltip>
  )
}

export interface BrowserLinesProps {
  /** In their order. A site may come more than once. */
  readonly visits: readonly { readonly id: string; readonly site: string }[]
  /** The browser is still at the last one. */
  readonly isLive: boolean
}

/** Where a bot's browser has been. */
export const BrowserLines = ({ visits, isLive }: BrowserLinesProps) =>
  visits.length > 0 && (
    <ul className="grid gap-1.5 text-ui-sm">
      {visits.map(({ id, site }, place) => (
        <li key={id}>
          <SiteRow site={site} isLive={isLive && place === visits.length - 1} />
        </li>
      ))}
    </ul>
  )
