/*
 * Draws a block of SVG once its stream has ended, with a button that switches between drawing and
 * code. While the block streams, or if it yields no drawing, only the code is shown, without the
 * button.
 */
import { useMemo, useState } from "react"
import {
  cleanSvg,
  formatSvgRenderError,
  IconCode,
  IconImage,
  renderSvg,
  SivoButton,
  SivoZoomableSvgPreview
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { CodeWithActions, type CodePreviewProps } from "./CodeWithActions.tsx"

/** Shows the drawing that a finished block of SVG describes, and its code when asked. */
export default function HydratedCodePreview(props: CodePreviewProps) {
  const t = useTranslations("Markdown.code")
  const [isDrawing, setIsDrawing] = useState(true)
  const { code, isStreaming } = props
  // Switching views reuses the drawing, as only new code or the end of the stream makes another.
  const drawing = useMemo(() => (isStreaming ? null : draw(code)), [isStreaming, code])
  if (!drawing) return <CodeWithActions {...props} />
  const toggle = (
    <SivoButton
      variant="ghost"
      size="xs"
      mode="icon-only"
      icon={isDrawing ? IconCode : IconImage}
      aria-label={isDrawing ? t("show_code") : t("show_drawing")}
      onClick={() => setIsDrawing(!isDrawing)}
    />
  )
  if (!isDrawing) return <CodeWithActions {...props} actions={toggle} />
  return (
    <CodeWithActions {...props} actions={toggle}>
      {drawing.error ?? <SivoZoomableSvgPreview svg={drawing.svg} label={t("drawing")} />}
    </CodeWithActions>
  )
}

/** None where the code describes no drawing. */
function draw(code: string): { readonly svg: string; readonly error?: string } | null {
  try {
    const svg = cleanSvg(renderSvg(code))
    return svg.includes("<svg") ? { svg } : null
  } catch (error) {
    // A failure counts as a drawing, unlike null: its message takes the picture's place, and the
    // button still leads to the code.
    return { svg: "", error: formatSvgRenderError(error) }
  }
}
