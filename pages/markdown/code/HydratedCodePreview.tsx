import { useState } from "react"
import { IconCode, IconImage, SivoButton } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { CodeWithActions, type CodePreviewProps } from "./CodeWithActions.tsx"

/** Shows the drawing that a finished block of SVG describes, and its code when asked. */
export default function HydratedCodePreview(props: CodePreviewProps) {
  const t = useTranslations("Markdown.code")
  const [view, setView] = useState<"drawing" | "code" | "broken">("drawing")
  if (props.isStreaming || view === "broken") return <CodeWithActions {...props} />
  const isDrawing = view === "drawing"
  const toggle = (
    <SivoButton
      variant="ghost"
      size="xs"
      mode="icon-only"
      icon={isDrawing ? IconCode : IconImage}
      aria-label={isDrawing ? t("show_code") : t("show_drawing")}
      onClick={() => setView(isDrawing ? "code" : "drawing")}
    />
  )
  if (!isDrawing) return <CodeWithActions {...props} actions={toggle} />
  return (
    <CodeWithActions {...props} actions={toggle}>
      <img
        className="markdown-code-drawing"
        src={toPictureUrl(props.code)}
        alt={t("drawing")}
        onError={() => setView("broken")}
      />
    </CodeWithActions>
  )
}

/** As a picture a drawing runs no script and loads nothing, whatever stands in it. */
function toPictureUrl(svg: string): string {
  const named = svg.includes("xmlns=")
    ? svg
    : svg.replace("<svg", '<svg xmlns="http://www.w3.org/2000/svg"')
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(named)}`
}
