/*
 * Draws finished SVG code and hands the result to CodeOrPicture along with the props it got. The
 * result is a zoomable preview, the words of an error, or null while code streams in or holds no
 * drawing.
 */
import { useMemo } from "react"
import {
  cleanSvg,
  formatSvgRenderError,
  renderSvg,
  SivoZoomableSvgPreview
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeOrPicture } from "./CodeOrPicture.tsx"
import type { CodePreviewProps } from "./CodeWithActions.tsx"

/** Shows the drawing that a finished block of SVG describes. */
export function SvgCodeBlock(props: CodePreviewProps) {
  const t = useTranslations("Markdown.code")
  const { code, isStreaming } = props
  // Kept between renders, so the same code is not drawn and cleaned again.
  const drawing = useMemo(() => (isStreaming ? null : draw(code)), [isStreaming, code])
  // An error text wins over the preview, whose svg is empty then.
  const picture =
    drawing && (drawing.error ?? <SivoZoomableSvgPreview svg={drawing.svg} label={t("drawing")} />)
  return <CodeOrPicture {...props} picture={picture} />
}

/** None where the code describes no drawing. */
function draw(code: string): { readonly svg: string; readonly error?: string } | null {
  try {
    const svg = cleanSvg(renderSvg(code))
    return svg.includes("<svg") ? { svg } : null
  } catch (error) {
    return { svg: "", error: formatSvgRenderError(error) }
  }
}
