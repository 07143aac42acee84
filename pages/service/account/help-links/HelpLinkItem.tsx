/*
 * Draws a help link as a menu entry and, apart from that, can wrap an entry in a tooltip. The
 * address decides between anchor and button.
 */
import type { ReactNode } from "react"
import {
  IconArrowUpRight,
  SivoDropdownMenuItem,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"
import { externalAnchorProps } from "./externalAnchorProps.ts"
import type { HelpLink } from "./HelpLink.ts"

/** A help link in a dropdown menu. */
export function HelpLinkMenuItem({ link }: { readonly link: HelpLink }) {
  // `isExternalLink` only adds the arrow. Whether a new tab opens is decided by
  // `externalAnchorProps` from the origin of the address.
  const { Icon, href, onClick, className, label, isExternalLink } = link
  const content = (
    <span className="flex min-w-0 flex-1 items-center gap-2">
      <span className="min-w-0 flex-1 truncate">{label}</span>
      {isExternalLink && <IconArrowUpRight aria-hidden className="size-3.5 shrink-0 text-subtle" />}
    </span>
  )
  return (
    <SivoDropdownMenuItem icon={Icon} onClick={onClick} className={className} asChild>
      {href === undefined ? (
        <button type="button">{content}</button>
      ) : (
        <a href={href} {...externalAnchorProps(href)}>
          {content}
        </a>
      )}
    </SivoDropdownMenuItem>
  )
}

export interface MenuItemWithTooltipProps {
  readonly tooltip?: ReactNode
  readonly children: ReactNode
}

/**
 * The span gives the trigger one plain element to attach to, whatever the children are.
 */
export function MenuItemWithTooltip({ tooltip, children }: MenuItemWithTooltipProps) {
  // An empty text counts as no tooltip too, and the children come back without the extra span.
  if (!tooltip) return children
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <span className="block">{children}</span>
      </SivoTooltipTrigger>
      <SivoTooltipContent>{tooltip}</SivoTooltipContent>
    </SivoTooltip>
  )
}
