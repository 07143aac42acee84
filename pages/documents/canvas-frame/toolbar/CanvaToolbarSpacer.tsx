import { cn } from "../../../base/design-system/index.ts"

export interface CanvaToolbarSpacerProps {
  readonly id: string
  readonly className?: string | undefined
}

/** Takes all free room, so that what follows stands at the end of the bar. */
export const CanvaToolbarSpacer = ({ id, className }: CanvaToolbarSpacerProps) => (
  <div id={id} className={cn("min-w-0 flex-1", className)} />
)
