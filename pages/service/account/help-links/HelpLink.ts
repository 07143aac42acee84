import type { SivoDropdownMenuItemProps } from "../../../base/design-system/index.ts"

/** One entry of the help menu: a link where it has an address, else a button. */
export interface HelpLink {
  readonly id: string
  readonly label: string
  readonly Icon: NonNullable<SivoDropdownMenuItemProps["icon"]>
  readonly href?: string
  readonly onClick?: () => void
  /** Leads out of the app. */
  readonly isExternalLink?: boolean
  readonly className?: string
}

export interface HelpSection {
  readonly label: string
  readonly links: readonly HelpLink[]
}
