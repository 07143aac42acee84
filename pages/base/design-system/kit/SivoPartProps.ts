import type { ReactNode } from "react"

/** For a part of a component that passes nothing on to its element but this. */
export interface SivoPartProps {
  readonly className?: string | undefined
  readonly children?: ReactNode
}
