import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconPresentation,
  IconTable,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getExportTypes, useExportCanva } from "../../../documents/canvas-export/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"

/** Gives the file of a document that other programs open. */
export function CanvaFileCard({ canva }: { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.panel")
  const { exportCanva, isExporting } = useExportCanva(
    { chatId: canva.chatId, flushPendingSave: async () => ({ status: "unchanged" }) },
    printText
  )
  const isDeck = canva.type === "presentation"
  const [item] = getExportTypes({ canvaType: canva.type })
  return (
    <SivoEmptyStateCard
      className="m-auto"
      icon={isDeck ? IconPresentation : IconTable}
      title={t(isDeck ? "presentation" : "spreadsheet")}
      description={t(canva.version > 0 ? "file_description" : "file_writing")}
    >
      {item && canva.version > 0 && (
        <SivoEmptyStateCardAction
          isDisabled={isExporting}
          onClick={() => void exportCanva(canva, item)}
        >
          {t("download", { format: item.label })}
        </SivoEmptyStateCardAction>
      )}
    </SivoEmptyStateCard>
  )
}
