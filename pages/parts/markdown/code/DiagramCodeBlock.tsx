import { useMemo } from "react"
import { DiagramError, findSourceLine, renderMermaidToSvg } from "#engines/diagrams/index.ts"
import { SivoZoomableSvgPreview } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeOrPicture } from "./CodeOrPicture.tsx"
import type { CodePreviewProps } from "./CodeWithActions.tsx"

/**
 * Shows the diagram that a finished block of code describes. Before, it would jump with each line. What cannot
 * be drawn stays code.
 */
export default function DiagramCodeBlock(props: CodePreviewProps) {
  const t = useTranslations("Markdown.code")
  const { code, isStreaming } = props
  const drawing = useMemo(() => (isStreaming ? null : draw(code)), [isStreaming, code])
  const picture = drawing?.svg && (
    <SivoZoomableSvgPreview
      svg={drawing.svg}
      label={t("diagram")}
      hasThemeColors
      // Buttons stand in the corners, over a low diagram too.
      className="markdown-diagram box-content aspect-(--picture-ratio) h-auto max-h-[min(var(--picture-height)-(--spacing(12)),--spacing(148))] min-h-8 w-[calc(100%-(--spacing(12)))] px-6 py-9"
    />
  )
  const problem = drawing?.line ? t("diagram_problem", { line: drawing.line }) : undefined
  return <CodeOrPicture {...props} picture={picture} problem={problem} />
}

/** Either the diagram or the line that keeps it from being drawn. */
function draw(code: string): { readonly svg?: string; readonly line?: number } {
  const { fontFamily } = getComputedStyle(document.body)
  try {
    return { svg: renderMermaidToSvg(code, { fontFamily }).svg }
  } catch (error) {
    if (!(error instanceof DiagramError)) return {}
    return { line: findSourceLine(code.split("\n"), error) }
  }
}
