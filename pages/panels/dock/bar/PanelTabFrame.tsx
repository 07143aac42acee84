import type { ReactNode, Ref } from "react"
import { cn, SivoScrollArea } from "../../../base/design-system/index.ts"

export interface PanelScrollAreaProps {
  readonly className?: string
  readonly viewportClassName?: string
  readonly viewportRef?: Ref<HTMLDivElement>
  readonly children?: ReactNode
}

/** Fills its place and scrolls what does not fit. */
export function PanelScrollArea({ className, ...area }: PanelScrollAreaProps) {
  return <SivoScrollArea type="scroll" className={cn("size-full", className)} {...area} />
}

/** The frame of what most tabs show. */
export function PanelTabFrame({ children }: { readonly children?: ReactNode }) {
  return (
    <div className="size-full bg-default">
      <PanelScrollArea>{children}</PanelScrollArea>
    </div>
  )
}
