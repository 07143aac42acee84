/*
 * Wraps the design system's menu so that its rows are centred while the sidebar is collapsed to
 * icons.
 */
import type { ComponentProps } from "react"
import { cn, SivoSidebar } from "../../../base/design-system/index.ts"

/** A list of `SidebarRow`s. */
export function SidebarMenu({ className, ...menuProps }: ComponentProps<typeof SivoSidebar.Menu>) {
  return (
    <SivoSidebar.Menu
      {...menuProps}
      className={cn("group-data-[collapsed=icon]/sidebar:items-center", className)}
    />
  )
}
