/*
 * Draws the canvas panel with a loading title and a body in the rough shape of the document to
 * come. The type of the open canvas picks that shape, and closing sets the open canvas back to
 * null.
 */
import { getNormalizedCanvaCategory } from "#shared/records/canvas/getNormalizedCanvaCategory.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeSkeleton, TableSkeleton, TextSkeleton } from "../../message-parts/index.ts"
import { useCanvaContext } from "../../open-canvas/index.ts"
import { CanvaHeader } from "./CanvaHeader.tsx"
import { CanvaPanelLayout } from "./CanvaPanelLayout.tsx"

/** Stands for the document that is being opened, until its editor is there. */
export function CanvaSkeleton() {
  const t = useTranslations("Chat.canvas.panel")
  const { openCanva, setOpenCanva } = useCanvaContext()
  // Without an open canvas the panel is drawn as for markdown, so the type is never missing below.
  const type = openCanva?.type ?? "text/markdown"
  // Only code and tables have a shape of their own; other categories, spreadsheets too, get eight
  // lines of text.
  const category = getNormalizedCanvaCategory(type)
  return (
    <CanvaPanelLayout
      canvaType={type}
      label={t("opening")}
      header={<CanvaHeader isTitleLoading canvaType={type} onClose={() => setOpenCanva(null)} />}
    >
      <div aria-busy className="min-h-0 flex-1 overflow-hidden">
        {category === "code" ? (
          <CodeSkeleton />
        ) : category === "table" ? (
          <TableSkeleton />
        ) : (
          <div className="p-6">
            <TextSkeleton nbLines={8} />
          </div>
        )}
      </div>
    </CanvaPanelLayout>
  )
}
