/*
 * Reads a share by its id and shows the canvas in the form that fits its type. SharedCanvaPage
 * settles how the read ended, SharedCanva builds the frame and picks preview, file or text, and
 * SharedFile takes presentations and spreadsheets. A deck may need a second query, whose result is
 * put into the canvas before it is passed on. The view mode is the only state kept in these
 * components; what was read stays in the query cache.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { isPresentationCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import type { SharedCanvas } from "#shared/service/canva.ts"
import { PanelContainer } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { sharedCanvasRead } from "../../documents/canvas-data/index.ts"
import {
  CanvaControlsBar,
  CanvaPanelBody,
  CanvaPanelHeader,
  CanvaTitle,
  type CanvaCodeViewMode
} from "../../documents/canvas-frame/index.ts"
import { CanvaPreview, hasCanvaPreview } from "../../documents/canvas-preview/index.ts"
import { isPresentationCanvasDownloadOnly } from "../../documents/canvas-records/index.ts"
import { useRequiredRouteStringParam } from "../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import {
  isReadRefused,
  RouteErrorScreen,
  SurfaceRouteNotFound
} from "../../service/routes/index.ts"
import { useAskedLinkOpener } from "../../talk/message-parts/index.ts"
import { getSharedCanvasFileState } from "./getSharedCanvasFileState.ts"
import { SharedCanvaFile } from "./SharedCanvaFile.tsx"
import { SharedCanvaLoading } from "./SharedCanvaLoading.tsx"
import { SharedCanvaSidebarToggle } from "./SharedCanvaSidebarToggle.tsx"
import { SharedCanvaText } from "./SharedCanvaText.tsx"
import { SharedDeck } from "./SharedDeck.tsx"
import { sharedPresentationFileRead } from "./sharedPresentationFileRead.ts"
import { SharedWorkbook } from "./SharedWorkbook.tsx"

/** The one of the address. */
export const SharedCanvaRoute = () => (
  <SharedCanvaPage shareId={useRequiredRouteStringParam("shareId")} />
)

/** A document that a colleague has shared, to read. */
export function SharedCanvaPage({ shareId }: { readonly shareId: string }) {
  // The route loader builds its read with sharedCanvasRead too, so both use the same query key for
  // a share.
  const { data, error, isFetching, refetch } = useQuery(
    sharedCanvasRead(procedureUtils, shareId),
    queryClient
  )
  // Withdrawn meanwhile, too: what was read before is no longer theirs.
  if (isReadRefused(error)) return <SurfaceRouteNotFound />
  // Comes before the general error check because data and an error can stand together after a
  // failed refetch; the canvas then stays on screen. The key gives another share a fresh
  // SharedCanva, so its view mode starts at "preview" again.
  if (data) return <SharedCanva key={shareId} shareId={shareId} canvas={data} />
  // Neither data nor an error means that the first read is still under way.
  if (!error) return <SharedCanvaLoading />
  return <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
}

interface SharedCanvaProps {
  readonly shareId: string
  readonly canvas: SharedCanvas
}

function SharedCanva({ shareId, canvas }: SharedCanvaProps) {
  const t = useTranslations("Chat.canvas.shared")
  const [viewMode, setViewMode] = useState<CanvaCodeViewMode>("preview")
  const { openLink, question } = useAskedLinkOpener({ isOfProgram: true })
  // Both must hold: a type without a preview ignores the view mode and goes on to file or text,
  // and a type with one shows its text once the mode is no longer "preview".
  const isPreview = hasCanvaPreview(canvas.type) && viewMode === "preview"
  return (
    <PanelContainer isFullscreen>
      <main className="flex size-full min-h-0 flex-col">
        <CanvaPanelHeader>
          <div className="flex min-h-8 items-center gap-2">
            <SharedCanvaSidebarToggle />
            <div className="min-w-0 flex-1">
              <CanvaTitle title={canvas.title || t("untitled")} />
            </div>
            <CanvaControlsBar
              type={canvas.type}
              viewMode={viewMode}
              onViewModeChange={setViewMode}
            />
          </div>
        </CanvaPanelHeader>
        <CanvaPanelBody isFullBleed={isPreview}>
          {isPreview ? (
            <CanvaPreview canvas={canvas} onOpenLink={openLink} />
          ) : canvas.type === "presentation" || canvas.type === "spreadsheet" ? (
            <SharedFile shareId={shareId} canvas={canvas} />
          ) : (
            <SharedCanvaText canvas={canvas} />
          )}
          {question}
        </CanvaPanelBody>
      </main>
    </PanelContainer>
  )
}

function SharedFile({ shareId, canvas }: SharedCanvaProps) {
  // The deck is asked for only if the canvas lists files, its folder is readable but holds no deck
  // yet, and the deck isn't for download only. Otherwise the query stays disabled and sends
  // nothing by itself.
  const isDeckAsked =
    canvas.type === "presentation" &&
    canvas.files !== null &&
    !canvas.folderUnreadable &&
    !isPresentationCanvasFolder(canvas.folder) &&
    !isPresentationCanvasDownloadOnly(canvas, PRESENTATION_DECK_LIMITS)
  const deck = useQuery(
    { ...sharedPresentationFileRead(shareId, canvas.id), enabled: isDeckAsked },
    queryClient
  )
  // The fetched deck replaces the folder in a copy, so the code below treats it like a deck that
  // came with the canvas. The cached canvas stays as it was.
  const whole = deck.data ? { ...canvas, folder: deck.data } : canvas
  if (isPresentationCanvasFolder(whole.folder)) {
    return <SharedDeck shareId={shareId} canvas={whole} />
  }
  // An error counts only while no fetch runs, so a retry under way shows as "loading". If no deck
  // was asked for, deckQuery and onRetry are undefined: a presentation without its deck then gets
  // no button to try again.
  const card = (
    <SharedCanvaFile
      shareId={shareId}
      canvas={whole}
      state={getSharedCanvasFileState({
        canvas: whole,
        deckQuery: isDeckAsked ? { isError: deck.isError && !deck.isFetching } : undefined
      })}
      onRetry={isDeckAsked ? () => void deck.refetch() : undefined}
    />
  )
  // For a spreadsheet the card is just the fallback that SharedWorkbook may show; a presentation
  // that gets this far has nothing else to show.
  return canvas.type === "spreadsheet" ? <SharedWorkbook canvas={canvas} otherWays={card} /> : card
}
