import type { ReactNode } from "react"
import type { PdfPage } from "./PdfPage.ts"

/** Draws something over a page; nothing where it has nothing to show. */
export type RenderPageLayer = (page: PdfPage) => ReactNode

export interface PdfPageLayerProps extends PdfPage {
  readonly renderPageLayer: RenderPageLayer
}

/** Covers one page. The pointer reaches the page through it. */
export function PdfPageLayer({ renderPageLayer, ...page }: PdfPageLayerProps) {
  const layer = renderPageLayer(page)
  if (layer === null || layer === undefined || typeof layer === "boolean") return null
  const { top, left, width, height } = page
  return (
    <div className="pointer-events-none absolute" style={{ top, left, width, height }}>
      {layer}
    </div>
  )
}
