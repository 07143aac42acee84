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
import { useAskedLinkOpener } from "../../message-parts/index.ts"
import { OpenInAppNotice } from "../open-in-app/OpenInAppNotice.tsx"
import { useOpenInApp } from "../open-in-app/useOpenInApp.ts"

/** Gives the file of a document that other programs open. */
export function CanvaFileCard({ canva }: { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.panel")
  const { exportCanva, isExporting } = useExportCanva(
    { chatId: canva.chatId, flushPendingSave: async () => ({ status: "unchanged" }) },
    printText
  )
  const { openLink, question } = useAskedLinkOpener()
  const opening = useOpenInApp(canva, openLink)
  const isDeck = canva.type === "presentation"
  const [item] = getExportTypes({ canvaType: canva.type })
  return (
    <div className="m-auto flex max-w-full flex-col gap-3">
      <SivoEmptyStateCard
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
        {opening && canva.version > 0 && (
          <SivoEmptyStateCardAction
            isLoading={opening.state.type.startsWith("uploading")}
            onClick={() => void opening.open()}
          >
            {t("open_in_app.open", { app: opening.app.label })}
          </SivoEmptyStateCardAction>
        )}
      </SivoEmptyStateCard>
      {opening && <OpenInAppNotice {...opening} />}
      {question}
    </div>
  )
}
