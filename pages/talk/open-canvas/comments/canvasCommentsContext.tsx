/*
 * Keeps the composer's pending comments in a single React state and hands them down through two
 * contexts, one to read them and one to set them. The split lets a component that only sets
 * comments stay out of the renders that a changed list causes. Both hooks throw when no provider
 * stands above them.
 */
import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import type { ReviewComment } from "../../composer/index.ts"

/** Null while no composer is shown. */
type PendingComments = readonly ReviewComment[] | null

interface CanvasCommentsState {
  /** What goes with the next message: comments on documents, and others. */
  readonly pendingComments: PendingComments
}

interface CanvasCommentsActions {
  readonly setPendingComments: (comments: PendingComments) => void
}

/**
 * Null here means that there is no provider. While no composer is shown the value is still an
 * object, `{ pendingComments: null }`, so the hook's check doesn't mistake that case for a missing
 * provider.
 */
const StateContext = createContext<CanvasCommentsState | null>(null)
const ActionsContext = createContext<CanvasCommentsActions | null>(null)

/** Lets documents show the comments that the composer holds. */
export function CanvasCommentsProvider({ children }: { readonly children: ReactNode }) {
  const [pendingComments, setPendingComments] = useState<PendingComments>(null)
  const state = useMemo(() => ({ pendingComments }), [pendingComments])
  // The setter of `useState` keeps its identity, so this object can last as long as the provider
  // does.
  const actions = useMemo(() => ({ setPendingComments }), [])
  return (
    <ActionsContext value={actions}>
      <StateContext value={state}>{children}</StateContext>
    </ActionsContext>
  )
}

export function useCanvasCommentsState(): CanvasCommentsState {
  const state = useContext(StateContext)
  if (!state) throw new Error("useCanvasCommentsState must be used within a CanvaProvider")
  return state
}

export function useCanvasCommentsActions(): CanvasCommentsActions {
  const actions = useContext(ActionsContext)
  if (!actions) throw new Error("useCanvasCommentsActions must be used within a CanvaProvider")
  return actions
}
