import { useEffect, useEffectEvent } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { findNewest } from "./canvaDrafts.ts"
import { findKeptPlaces, type DraftPlace } from "./keptCanvases.ts"
import { useOwnDrafts } from "./useOwnDrafts.ts"

/**
 * Saves what the last run of the app could not, as soon as the chat is open again: its next message may
 * speak of it.
 */
export function useKeptCanvases(
  chatId: string | null,
  versions: readonly CanvasRecord[] | undefined
): void {
  const { texts, open } = useOwnDrafts()
  const openKept = useEffectEvent(async (places: Promise<readonly DraftPlace[]>) => {
    for (const place of await places) {
      const canva = findNewest(versions ?? [], place)
      if (canva) open(canva)
    }
  })
  const isLoaded = versions !== undefined
  useEffect(() => {
    if (chatId === null || !isLoaded) return
    openKept(findKeptPlaces(texts, chatId)).catch(captureException)
  }, [texts, chatId, isLoaded])
}
