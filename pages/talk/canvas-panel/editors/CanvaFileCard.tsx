import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconPresentation,
  IconTable,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { OpenInAppNotice } from "../open-in-app/OpenInAppNotice.tsx"
import { useCanvaFile } from "./useCanvaFile.ts"

/** Gives the file of a document that other programs open. */
export function CanvaFileCard({ canva }: { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.panel")
  const { files, isExporting, download, opening, question } = useCanvaFile(canva)
  const [file] = files
  const isDeck = canva.type === "presentation"
  return (
    <div className="m-auto flex max-w-full flex-col gap-3">
      <SivoEmptyStateCard
        icon={isDeck ? IconPresentation : IconTable}
        title={t(isDeck ? "presentation" : "spreadsheet")}
        description={t(canva.version > 0 ? "file_description" : "file_writing")}
      >
        {file && (
          <SivoEmptyStateCardAction isDisabled={isExporting} onClick={() => void download(file)}>
            {t("download", { format: file.label })}
          </SivoEmptyStateCardAction>
        )}
        {opening && (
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
