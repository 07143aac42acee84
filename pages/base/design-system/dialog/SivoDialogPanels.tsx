import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import type { ResponsiveValue } from "../kit/responsive.ts"
import { SivoGrid, type SivoGridProps } from "../layout/SivoGrid.tsx"
import { getResponsivePanelTemplates, type PanelSizes } from "./panelTemplates.ts"

export interface SivoDialogPanelsProps extends Omit<SivoGridProps, "columns"> {
  /** `["212px", 1]`: a fixed panel, and one that takes what is left. */
  readonly sizes: ResponsiveValue<PanelSizes>
}

/** Panels side by side in a dialog. */
export function SivoDialogPanels({ sizes, className, ...gridProps }: SivoDialogPanelsProps) {
  return (
    <SivoGrid
      {...gridProps}
      columns={getResponsivePanelTemplates(sizes)}
      className={cn("min-h-0", className)}
    />
  )
}

/** From `md` on each panel scrolls by itself. */
export function SivoDialogPanel({ className, ...elementProps }: ComponentProps<"div">) {
  return <div {...elementProps} className={cn("min-w-0 md:overflow-y-auto", className)} />
}
