import type { ReactNode } from "react"

/** What most components take besides their own. */
export interface OwnProps {
  readonly id?: string | undefined
  readonly className?: string | undefined
  readonly children?: ReactNode
}
