/*
 * Lays out the side panel: sections with a heading, and rows with a label on the left and controls
 * on the right.
 */
import { type ReactNode, useId } from "react"

interface PanelSectionProps {
  readonly title: string
  readonly children: ReactNode
}

/** Settings of one subject. */
export function PanelSection({ title, children }: PanelSectionProps) {
  // Names the section by its heading; useId keeps several sections apart.
  const id = useId()
  return (
    <section aria-labelledby={id} className="flex flex-col gap-1 py-2">
      <h3 id={id} className="text-ui-xs font-medium text-subtle">
        {title}
      </h3>
      {children}
    </section>
  )
}

interface PanelRowProps {
  /**
   * Plain text beside the controls, which bring their own accessible names.
   */
  readonly label: string
  readonly children: ReactNode
}

/** One setting. */
export const PanelRow = ({ label, children }: PanelRowProps) => (
  <div className="flex min-h-8 items-center justify-between gap-3">
    <span className="shrink-0 text-ui-sm text-muted">{label}</span>
    <div className="flex min-w-0 items-center gap-1">{children}</div>
  </div>
)
