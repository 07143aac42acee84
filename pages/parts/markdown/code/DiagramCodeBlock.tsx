import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeOrPicture } from "./CodeOrPicture.tsx"
import type { CodePreviewProps } from "./CodeWithActions.tsx"
import { DiagramPicture } from "./DiagramPicture.tsx"
import { drawDiagram } from "./drawDiagram.ts"

/**
 * Shows the diagram that a finished block of code describes. Before, it would jump with each line. What cannot
 * be drawn stays code.
 */
export default function DiagramCodeBlock(props: CodePreviewProps) {
  const t = useTranslations("Markdown.code")
  const { code, isStreaming } = props
  const drawing = useMemo(() => (isStreaming ? null : drawDiagram(code)), [isStreaming, code])
  const picture = drawing?.svg && <DiagramPicture svg={drawing.svg} />
  const problem = drawing?.line ? t("diagram_problem", { line: drawing.line }) : undefined
  return <CodeOrPicture {...props} picture={picture} problem={problem} />
}
