import type { ReactNode } from "react"
import {
  cn,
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
  const { Icon, href, onClick, className } = link
  const content = <HelpLinkContent link={link} />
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

/** The same as a row of a page. */
export function HelpLinkRow({ link }: { readonly link: HelpLink }) {
  const { Icon, href, onClick } = link
  const className = cn(
    "flex min-h-7 w-full items-center gap-2 rounded-control px-2 text-start text-ui-sm text-default no-underline hover:bg-state-hover",
    link.className
  )
  const content = (
    <>
      <Icon className="size-4 shrink-0 text-muted" />
      <HelpLinkContent link={link} />
    </>
  )
  if (href === undefined) {
    return (
      <button type="button" onClick={onClick} className={className}>
        {content}
      </button>
    )
  }
  return (
    <a href={href} onClick={onClick} className={className} {...externalAnchorProps(href)}>
      {content}
    </a>
  )
}

function HelpLinkContent({ link: { label, isExternalLink } }: { readonly link: HelpLink }) {
  return (
    <span className="flex min-w-0 flex-1 items-center gap-2">
      <span className="min-w-0 flex-1 truncate">{label}</span>
      {isExternalLink && <IconArrowUpRight aria-hidden className="size-3.5 shrink-0 text-subtle" />}
    </span>
  )
}

export interface MenuItemWithTooltipProps {
  readonly tooltip?: ReactNode
  readonly children: ReactNode
}

export function MenuItemWithTooltip({ tooltip, children }: MenuItemWithTooltipProps) {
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
