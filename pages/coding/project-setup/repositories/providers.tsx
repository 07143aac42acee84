/*
 * Gives each Git provider a name and a logo, and draws that logo either as a bare icon or in a
 * round avatar. Both ways end at one table, whose type demands an entry for each provider, so a
 * new member of `GitProvider` doesn't compile until it is added there. The avatar is the same icon
 * at 20 pixels in the dark tone.
 */
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { cn, SivoAvatar } from "../../../base/design-system/index.ts"
import { connectorLogo, ProviderLogoIcon } from "../../../parts/connectors/index.ts"
import { GIT_PROVIDER_CONNECTOR_NAMES } from "./connection/gitProviderIntegrations.ts"

/** Their names are the same in every language. */
export const REPOSITORY_PROVIDER_PRESENTATION = {
  github: { name: "GitHub", logo: connectorLogo(GIT_PROVIDER_CONNECTOR_NAMES.github)! },
  gitlab: { name: "GitLab", logo: connectorLogo(GIT_PROVIDER_CONNECTOR_NAMES.gitlab)! }
} as const satisfies Record<GitProvider, object>

const tones = { muted: "text-muted", dark: "text-default" }

export interface RepositoryProviderIconProps {
  readonly provider: GitProvider
  /** In pixels. */
  readonly size?: 14 | 16 | 20 | 24
  readonly tone?: keyof typeof tones
}

/**
 * The span is hidden from screen readers, so the provider has to be named in text wherever the
 * icon alone would tell it.
 */
export const RepositoryProviderIcon = ({
  provider,
  size = 16,
  tone = "muted"
}: RepositoryProviderIconProps) => (
  <span aria-hidden className={cn("shrink-0", tones[tone])}>
    <ProviderLogoIcon logo={REPOSITORY_PROVIDER_PRESENTATION[provider].logo} size={size} />
  </span>
)

/** In the frame that the owners of repositories have, too. */
export const RepositoryProviderAvatar = ({ provider }: { readonly provider: GitProvider }) => (
  <SivoAvatar className="size-8 items-center justify-center rounded-full bg-muted">
    <RepositoryProviderIcon provider={provider} size={20} tone="dark" />
  </SivoAvatar>
)
