import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import { SivoButton, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  applyPresentationCanvasFolder,
  decodeWorkbookBase64BlobBytes,
  getCanvasFilesRef,
  getPresentationCanvasLoadState,
  getPresentationDeckTier,
  getPresentationPptxBase64,
  presentationCanvasFileRead
} from "../../../documents/canvas-records/index.ts"
import { LatePresentationEditor } from "../../../editors/slides/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { OpenInAppNotice } from "../open-in-app/OpenInAppNotice.tsx"
import { CanvaFileCard } from "./CanvaFileCard.tsx"
import { useCanvaFile } from "./useCanvaFile.ts"

/** A deck's slides, and its file for other programs. */
export function DeckCanva({ canva }: { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.panel")
  const { pptx, state, retry } = useDeckFile(canva)
  if (canva.version === 0 || state === "too_large") return <CanvaFileCard canva={canva} />
  if (state === "loading") return <SivoLoaderCentered />
  if (!pptx) {
    return (
      <div role="alert" className="m-auto flex flex-col items-center gap-3 p-4 text-ui-sm">
        <p>{t("deck_unread")}</p>
        <SivoButton variant="secondary" onClick={retry}>
          {t("deck_retry")}
        </SivoButton>
      </div>
    )
  }
  const { maxPptxBytes } = getPresentationDeckTier(canva, PRESENTATION_DECK_LIMITS)
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <DeckFileBar canva={canva} />
      <LatePresentationEditor pptx={pptx} maxPptxBytes={maxPptxBytes} store={null} />
    </div>
  )
}

/** Large decks come by themselves, apart from their record. */
function useDeckFile(canva: CanvasRecord) {
  const reference = {
    chatId: canva.chatId,
    canvasId: canva.id,
    version: canva.version,
    filesRef: getCanvasFilesRef(canva.files)
  }
  const first = getPresentationCanvasLoadState({
    canvas: canva,
    limits: PRESENTATION_DECK_LIMITS,
    isGenerating: true
  })
  const query = useQuery(
    { ...presentationCanvasFileRead(reference), enabled: canva.version > 0 && first === "loading" },
    queryClient
  )
  const whole = query.data ? applyPresentationCanvasFolder(canva, query.data) : canva
  const base64 = getPresentationPptxBase64(whole.folder)
  const pptx = useMemo(() => base64 && decodeWorkbookBase64BlobBytes(base64), [base64])
  const state = getPresentationCanvasLoadState({
    canvas: whole,
    limits: PRESENTATION_DECK_LIMITS,
    query,
    isGenerating: false
  })
  return { pptx, state, retry: () => void query.refetch() }
}

function DeckFileBar({ canva }: { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.panel")
  const { download, opening, question } = useCanvaFile(canva)
  return (
    <div className="flex flex-col gap-2 border-b border-default p-1">
      <div className="flex flex-wrap gap-1">
        {download && (
          <SivoButton
            variant="ghost"
            size="sm"
            isDisabled={download.isRunning}
            onClick={download.begin}
          >
            {t("download", { format: download.format })}
          </SivoButton>
        )}
        {opening && (
          <SivoButton
            variant="ghost"
            size="sm"
            isLoading={opening.state.type.startsWith("uploading")}
            onClick={() => void opening.open()}
          >
            {t("open_in_app.open", { app: opening.app.label })}
          </SivoButton>
        )}
      </div>
      {opening && <OpenInAppNotice {...opening} />}
      {question}
    </div>
  )
}
