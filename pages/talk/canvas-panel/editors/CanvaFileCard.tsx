/*
 * Shows a card that stands in for a document and offers its file as a download, and an app to open
 * it in if the caller passes one. SpreadsheetCanva uses it where the grid can't be shown,
 * DeckCanva for a deck without slides, and DeckFileCard adds the opening in an app for decks that
 * have no toolbar.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconPresentation,
  IconTable,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { OpenInAppNotice } from "../open-in-app/OpenInAppNotice.tsx"
import { useOpenInApp, type AppOpening } from "../open-in-app/useOpenInApp.ts"
import { useCanvaFile } from "./useCanvaFile.ts"

export interface CanvaFileCardProps {
  readonly canva: CanvasRecord
  /** Where no tool above the document opens it in an app. */
  readonly opening?: AppOpening | null
}

/** Gives the file of a document that other programs open. */
export function CanvaFileCard({ canva, opening = null }: CanvaFileCardProps) {
  const t = useTranslations("Chat.canvas.panel")
  const { files, isExporting, download } = useCanvaFile(canva)
  // Only the first format is offered. With an empty list `file` is undefined and the card has no
  // download button.
  const [file] = files
  // Chooses between two looks only, so each type but "presentation" gets the table icon and the
  // spreadsheet title. The description depends on the version: 0 reads as still being written, 1
  // and above as a finished file.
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
    </div>
  )
}

/** Of a deck that can't be shown, which has no tools above it. */
export const DeckFileCard = ({ canva }: Pick<CanvaFileCardProps, "canva">) => (
  <CanvaFileCard canva={canva} opening={useOpenInApp(canva)} />
)
