/*
 * Draws a link with an icon for use inside a popover. Through asChild the link itself becomes what
 * closes the popover, so there is one element to click and not a button around a link.
 */
import type { ReactNode } from "react"
import {
  SivoPopoverClose,
  useSivoSidebar,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"

export interface MenuLinkProps {
  readonly href: string
  readonly icon: IconComponent
  readonly children: ReactNode
}

/** Closes the account menu on its way, and the sidebar where that lies over the page. */
export function MenuLink({ href, icon: Icon, children }: MenuLinkProps) {
  // Not required, so the link can also stand where there is no sidebar to close.
  const sidebar = useSivoSidebar({ required: false })
  return (
    <SivoPopoverClose asChild>
      <AppLink
        href={href}
        onClick={() => sidebar?.setOpenMobile(false)}
        className="flex min-h-7 w-full items-center gap-2 rounded-control px-2 text-default no-underline hover:bg-state-hover"
      >
        <Icon size={16} aria-hidden className="text-muted" />
        {children}
      </AppLink>
    </SivoPopoverClose>
  )
}
