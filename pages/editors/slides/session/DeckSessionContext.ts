import { createContext, type ReactNode, useContext, useEffect, useSyncExternalStore } from "react"
import type { DeckState } from "#shared/records/presentations/PresentationState.ts"
import type { DeckComments } from "../comments/DeckComments.ts"
import type { DeckSession } from "./DeckSession.ts"
import type { DeckSnapshot, DeckStore } from "./DeckStore.ts"
import type { PresentationAction } from "./PresentationAction.ts"

/** What stands around the slides of a deck that somebody else is still making. */
export interface DeckBuilding {
  /** Lies over the slide that is shown. */
  readonly overlay: ReactNode
  readonly slideMark: (slideNumber: number) => ReactNode
  /** Its slides are there already. */
  readonly isRevising: boolean
}

export interface OpenDeck {
  readonly session: DeckSession
  readonly deck: DeckStore
  /** False where nothing can be changed. */
  readonly canEdit: boolean
  /** Null once it is whole. */
  readonly building: DeckBuilding | null
  /** Null where nobody can be told anything. */
  readonly comments: DeckComments | null
  readonly onPresentationAction: (action: PresentationAction) => void
}

export const OpenDeckContext = createContext<OpenDeck | null>(null)

export function useOpenDeck(): OpenDeck {
  const open = useContext(OpenDeckContext)
  if (!open) throw new Error("What shows a deck's slides stands in its editor")
  return open
}

export function useDeck(): DeckSnapshot {
  const { deck } = useOpenDeck()
  return useSyncExternalStore(deck.subscribe, deck.getSnapshot)
}

/** What all slides have in common, and again after each change. Null until the worker has said it. */
export function useDeckCommon(): DeckState | null {
  const { session } = useOpenDeck()
  const { common, revision } = useDeck()
  const isCurrent = common?.revision === revision
  useEffect(() => {
    // A worker that has ended says so by itself.
    if (!isCurrent) session.describeDeck().catch(() => {})
  }, [session, isCurrent])
  return common?.state ?? null
}
