import type { ReactNode } from "react"
import type { PreviewProps } from "../PreviewProps.ts"
import { PreviewFallback } from "./PreviewFallback.tsx"

export interface PartBarProps extends Pick<PreviewProps, "openOutside"> {
  readonly children: ReactNode
}

/** Says under a part of a file that it goes on, and where the rest is. */
export const PartBar = ({ openOutside, children }: PartBarProps) => (
  <div className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-1 border-t border-default px-3 py-1.5">
    <PreviewFallback kind="note" openOutside={openOutside}>
      {children}
    </PreviewFallback>
  </div>
)
