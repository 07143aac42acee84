import type { ReactNode } from "react"
import { SivoDivider } from "../../../base/design-system/index.ts"

export interface SearchFooterProps {
  readonly prompt: string
  readonly children: ReactNode
}

/** Closes a list of what was found with a way on. */
export const SearchFooter = ({ prompt, children }: SearchFooterProps) => (
  <>
    <SivoDivider />
    <div className="flex flex-col items-center gap-2 py-6 text-center">
      <p className="text-ui-sm text-muted">{prompt}</p>
      {children}
    </div>
  </>
)
