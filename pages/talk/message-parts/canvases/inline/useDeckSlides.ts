/*
 * Gets the slides of a presentation in two stages. useDeckFile looks for the deck as a Blob: from
 * the running build for version 0, otherwise from the record's folder or the stored file.
 * useDeckSlides reads that Blob in an effect and keeps the outcome in state. While there is
 * neither a Blob nor ready slides, the state of the file is the result.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useState } from "react"
import { PRESENTATION_PPTX_MEDIA_TYPE } from "#shared/records/canvas/canvasFileNames.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import type { PresentationPreview } from "#shared/records/presentations/index.ts"
import { logFailure } from "../../../../base/telemetry/index.ts"
import {
  applyPresentationCanvasFolder,
  buildingDeckRead,
  decodeWorkbookBase64BlobBytes,
  getCanvasFilesRef,
  getPresentationCanvasLoadState,
  getPresentationPptxBase64,
  presentationCanvasFileRead
} from "../../../../documents/canvas-records/index.ts"
import { readSlides } from "../../../../parts/previews/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { useBuildProgress } from "../../../open-canvas/index.ts"

/**
 * A failure has a retry only if the stored file couldn't be loaded. Slides that couldn't be read
 * from a file come without one.
 */
export type DeckSlides =
  | Extract<PresentationPreview, { readonly type: "ready" }>
  | { readonly type: "loading" }
  | { readonly type: "too_large" }
  | { readonly type: "failed"; readonly retry?: () => void }

/** The slides of a deck, also of one that an answer is building. Those before stay until there are new ones. */
export function useDeckSlides(canva: CanvasRecord): DeckSlides {
  const file = useDeckFile(canva)
  const [preview, setPreview] = useState<PresentationPreview | null>(null)
  // The effect depends on this value by identity: the same Blob isn't read twice, a new one is.
  const blob = file instanceof Blob ? file : null
  useEffect(() => {
    if (!blob) return undefined
    const leaving = new AbortController()
    const { signal } = leaving
    readSlides(blob, signal).then(setPreview, (error: unknown) => {
      // A read that was given up belongs to an earlier file or a card that is gone, so its error
      // is neither logged nor shown.
      if (signal.aborted) return
      logFailure("Failed to draw slides", { error })
      setPreview({ type: "failed" })
    })
    // Stops the read when the Blob changes or the card goes. The preview isn't reset, which is
    // what keeps the earlier slides in place.
    return () => leaving.abort()
  }, [blob])
  // Ready slides win over any state of the file, even a failed load. With a Blob but no ready
  // slides, it is a failed preview or, before the first read ends, loading.
  if (preview?.type === "ready" || file instanceof Blob) return preview ?? { type: "loading" }
  return file
}

type DeckFile = Blob | Exclude<DeckSlides, { readonly type: "ready" }>

function useDeckFile(canva: CanvasRecord): DeckFile {
  const { chatId, id: canvasId, version, files } = canva
  const progress = useBuildProgress(canva)
  // Hooks must run on each render, so the read gets placeholder arguments while there is no
  // progress, and "enabled" keeps those from being fetched. The two queries exclude each other:
  // this one needs version 0, the other a higher one.
  const soFar = useQuery(
    {
      ...buildingDeckRead(progress ?? { deckPath: "", deckVersion: 0 }),
      enabled: version === 0 && !!progress?.deckPath
    },
    queryClient
  )
  // Asked without a query, "error" isn't yet a failure to show: it is what lets the stored file be
  // fetched. Only the later call, which passes the query, decides on failure.
  const isStored = getState(canva) === "error"
  const stored = useQuery(
    {
      ...presentationCanvasFileRead({
        chatId,
        canvasId,
        version,
        filesRef: getCanvasFilesRef(files)
      }),
      enabled: version > 0 && isStored
    },
    queryClient
  )
  const { folder } = stored.data ? applyPresentationCanvasFolder(canva, stored.data) : canva
  // A new Blob on each render would restart the read in useDeckSlides, whose result causes the
  // next render.
  const whole = useMemo(() => {
    const pptx = getPresentationPptxBase64(folder)
    const type = PRESENTATION_PPTX_MEDIA_TYPE
    return pptx === undefined ? null : new Blob([decodeWorkbookBase64BlobBytes(pptx)], { type })
  }, [folder])
  if (version === 0) return soFar.data ?? { type: "loading" }
  if (whole) return whole
  const state = getState(canva, stored)
  if (state === "too_large") return { type: "too_large" }
  if (state !== "error") return { type: "loading" }
  return { type: "failed", retry: () => void stored.refetch() }
}

const getState = (
  canvas: CanvasRecord,
  query?: { readonly isPending: boolean; readonly isFetching: boolean }
) =>
  getPresentationCanvasLoadState({
    canvas,
    limits: PRESENTATION_DECK_LIMITS,
    query,
    isGenerating: false
  })
