/*
 * Draws svg code as a zoomable picture, or shows a message in its place. `draw` turns an exception
 * into a value, so code that cannot be drawn gives an alert instead of breaking the render.
 */
import { useMemo } from "react"
import {
  cleanSvg,
  cn,
  formatSvgRenderError,
  renderSvg,
  SivoTypographySpan,
  SivoZoomableSvgPreview
} from "../../../base/design-system/index.ts"

/** The cleaned drawing, or why there is none. */
export type SvgRenderState =
  | { readonly svg: string; readonly error?: never }
  | { readonly svg?: never; readonly error: string }

export interface SvgDiagramPreviewProps {
  readonly code: string
  readonly hasCodeAbove: boolean
  readonly labels: Readonly<Record<string, string>>
}

/** What a block of "svg" code describes. */
export function SvgDiagramPreview({ code, hasCodeAbove, labels }: SvgDiagramPreviewProps) {
  // Exactly one of the two is set. The memo draws again only when the code changes, not when
  // labels or the border do.
  const { svg, error } = useMemo(() => draw(code), [code])
  return (
    <div className={cn("w-full", hasCodeAbove && "border-t border-default")}>
      {svg === undefined ? (
        <SivoTypographySpan role="alert" size="sm" variant="muted" className="block p-3">
          {error}
        </SivoTypographySpan>
      ) : (
        <SivoZoomableSvgPreview svg={svg} label={labels.svg ?? "SVG"} />
      )}
    </div>
  )
}

function draw(code: string): SvgRenderState {
  try {
    // An exception from either step ends as the message below.
    return { svg: cleanSvg(renderSvg(code)) }
  } catch (error) {
    return { error: formatSvgRenderError(error) }
  }
}
