/*
 * Saves an open deck two seconds after its last change, and hands the same save to the caller for
 * use at any time. Both ways go through one chain of promises, so that saves follow each other.
 * Each asks the session for the file, gives it to the store and tells the session once it is
 * stored. Failures come back as a result with a code instead of as a rejection.
 */
import { useCallback, useEffect, useRef, useSyncExternalStore } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { DeckSession } from "./DeckSession.ts"

/** Whoever works on a deck may stop for a moment. */
const AUTOSAVE_AFTER_MS = 2000

export type DeckSave =
  | {
      readonly status: "saved"
      readonly canvas: Pick<CanvasRecord, "id" | "version">
      readonly pptxBase64: string
    }
  | { readonly status: "failed"; readonly code: string }

/** Brings the file to the service. */
export type StoreDeck = (pptx: Uint8Array) => Promise<DeckSave>

/** Saves a deck by itself after each pause, and when it is told to. */
export function useDeckAutosave(
  session: DeckSession,
  store: StoreDeck | null
): () => Promise<DeckSave> {
  const storeNow = useSivoStableCallback(store ?? refuse)
  const saving = useRef<Promise<unknown>>(Promise.resolve())
  const save = useCallback(async (): Promise<DeckSave> => {
    const saveOnce = async (): Promise<DeckSave> => {
      try {
        const { pptx, stored } = await session.serialize()
        const saved = await storeNow(pptx)
        // The session hears of it only after the store has confirmed. A refused or failed save
        // leaves this call out.
        if (saved.status === "saved") stored()
        return saved
      } catch {
        const isCrashed = session.getSnapshot().kind === "crashed"
        return { status: "failed", code: isCrashed ? "editor-crashed" : "request-failed" }
      }
    }
    // Two at once would store the older one last.
    const next = saving.current.then(saveOnce)
    // `saveOnce` turns errors of serializing and storing into results, so a failed save doesn't
    // block the next one in the chain.
    saving.current = next
    return next
  }, [session, storeNow])

  const state = useSyncExternalStore(session.subscribe, session.getSnapshot)
  const deck = state.kind === "open" ? state.deck : null
  useEffect(() => {
    if (!deck) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = deck.subscribe(() => {
      clearTimeout(timer)
      // Every change starts the wait anew: with changes at 0 and 1.5 seconds the save begins at
      // 3.5. Whether there is anything to save is asked only then, as a save by hand may have come
      // first.
      timer = setTimeout(() => void (session.isDirty() && save()), AUTOSAVE_AFTER_MS)
    })
    // A wait that is still running is dropped here, not saved early.
    return () => {
      stop()
      clearTimeout(timer)
    }
  }, [deck, session, save])
  return save
}

const refuse: StoreDeck = async () => ({ status: "failed", code: "unavailable" })
