/*
 * Draws an icon button that is really a link: the address table turns the link and title into a
 * network's address, which opens in a new tab. The same label serves the tooltip and assistive
 * technology.
 */
import {
  IconExternalLink,
  SivoButton,
  SivoButtonTooltip,
  SivoLinkedInIcon,
  SivoMailIcon,
  SivoXIcon,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { shareAddresses, type ShareNetwork } from "./shareAddresses.ts"

export interface ShareButtonProps {
  readonly network: ShareNetwork
  readonly link: string
  /** What the link leads to. */
  readonly title: string
  readonly "aria-label"?: string | undefined
}

/** Opens a network's own page, or its program, with the link in it. */
export function ShareButton({ network, link, title, "aria-label": ownLabel }: ShareButtonProps) {
  const t = useTranslations("Chat.share_network")
  // An empty label from the caller is kept, since only null or undefined falls back to the
  // translation.
  const label = ownLabel ?? t(network)
  return (
    <SivoButton
      variant="secondary"
      mode="icon-only"
      icon={icons[network] ?? IconExternalLink}
      href={shareAddresses[network]({ link, title })}
      target="_blank"
      rel="noopener noreferrer"
      aria-label={label}
    >
      <SivoButtonTooltip>{label}</SivoButtonTooltip>
    </SivoButton>
  )
}

/**
 * Networks without an entry, such as reddit, get IconExternalLink.
 */
const icons: Partial<Record<ShareNetwork, IconComponent>> = {
  email: SivoMailIcon,
  linkedin: SivoLinkedInIcon,
  twitter: SivoXIcon
}
