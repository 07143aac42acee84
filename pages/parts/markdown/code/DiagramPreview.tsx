import { useDeferredValue, useMemo } from "react"
import { SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { DiagramPicture } from "./DiagramPicture.tsx"
import { drawDiagram } from "./drawDiagram.ts"

/** The diagram that code describes while somebody writes it, or the line that can't be drawn. */
export function DiagramPreview({ code }: { readonly code: string }) {
  const t = useTranslations("Markdown.code")
  const settled = useDeferredValue(code)
  const { svg, line } = useMemo(() => drawDiagram(settled), [settled])
  if (svg !== undefined) return <DiagramPicture svg={svg} />
  if (line === undefined) return null
  return (
    <SivoTypographyP size="sm" variant="muted" role="status" className="p-3">
      {t("diagram_problem", { line })}
    </SivoTypographyP>
  )
}
