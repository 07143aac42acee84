import type { ReactNode } from "react"
import "./shimmer.css"

export interface SivoInternalShimmerLayersProps {
  readonly active: boolean
  readonly children?: ReactNode
}

/** The same two layers whether active or not, so that the content is never mounted anew. */
export function SivoInternalShimmerLayers({ active, children }: SivoInternalShimmerLayersProps) {
  return (
    <span className={active ? "sivo-shimmer-mover" : "sivo-shimmer-idle"}>
      <span className={active ? "sivo-shimmer-content" : "sivo-shimmer-idle"}>{children}</span>
    </span>
  )
}
