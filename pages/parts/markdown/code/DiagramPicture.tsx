/*
 * Shows a diagram's SVG in a zoomable preview, labelled with the words found in it.
 */
import { useMemo } from "react"
import { SivoZoomableSvgPreview } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { readDiagramWords } from "./readDiagramWords.ts"

export function DiagramPicture({ svg }: { readonly svg: string }) {
  const t = useTranslations("Markdown.code")
  // Read again only when the SVG changes. If no words are found, the label is the general one, not
  // a sentence with a gap.
  const words = useMemo(() => readDiagramWords(svg), [svg])
  return (
    <SivoZoomableSvgPreview
      svg={svg}
      label={words ? t("diagram_of", { words }) : t("diagram")}
      hasThemeColors
      // Buttons stand in the corners, over a low diagram too.
      className="markdown-diagram box-content aspect-(--picture-ratio) h-auto max-h-[min(var(--picture-height)-(--spacing(12)),--spacing(148))] min-h-8 w-[calc(100%-(--spacing(12)))] px-6 py-9"
    />
  )
}
