import type { ReactElement, ReactNode } from "react"

export interface SivoPerWordCrossfadeGroupProps {
  /** One element, such as a row. It stands still, and its children move one by one. */
  readonly children: ReactElement<{ readonly children?: ReactNode }>
}

/** Within a `SivoPerWordCrossfade`. */
export function SivoPerWordCrossfadeGroup({ children }: SivoPerWordCrossfadeGroupProps) {
  return children
}
