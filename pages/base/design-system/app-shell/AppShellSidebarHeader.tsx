/*
 * Draws the row that holds the buttons above the sidebar, and the text inside those buttons'
 * tooltips. The two share no state: a caller places each where it belongs and supplies the buttons
 * and the tooltips around them.
 */
import type { ReactNode } from "react"
import { IconCommand } from "../icons/objects.tsx"
import { cn } from "../kit/cn.ts"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"

/** The row of buttons over the sidebar. */
export function AppShellSidebarHeaderRoot({ className, children }: SivoPartProps) {
  return (
    <SivoFlex
      alignItems="center"
      gap={0.5}
      flex={1}
      shrink={0}
      className={cn("h-titlebar px-2", className)}
    >
      {children}
    </SivoFlex>
  )
}

export interface AppShellSidebarHeaderActionTooltipContentProps {
  readonly label: ReactNode
  readonly shortcut: string
  /**
   * Takes over the whole drawing of the shortcut. The command icon is then left out too, so the
   * result must show any modifier key itself.
   */
  readonly renderShortcut?: ((shortcut: string) => ReactNode) | undefined
}

/** Inside the tooltip of a button over the sidebar. */
export function AppShellSidebarHeaderActionTooltipContent({
  label,
  shortcut,
  renderShortcut
}: AppShellSidebarHeaderActionTooltipContentProps) {
  return (
    <>
      {label}
      {renderShortcut ? (
        renderShortcut(shortcut)
      ) : (
        <span
          data-slot="shortcut"
          className="inline-flex items-center gap-0.5 tracking-widest text-inverted-muted"
        >
          <IconCommand size={12} aria-hidden />
          {shortcut}
        </span>
      )}
    </>
  )
}
