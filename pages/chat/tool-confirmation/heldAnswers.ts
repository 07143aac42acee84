import { useSyncExternalStore } from "react"
import { keepForAccount } from "../../account-change/index.ts"
import type { ToolConfirmationAnswer } from "./ToolConfirmation.ts"

/** What the user has said to one interaction so far. */
export interface HeldAnswers {
  /** "queued" waits for the end of a reply, "failed" for another try. */
  readonly status: "asking" | "queued" | "sending" | "failed"
  readonly answers: readonly ToolConfirmationAnswer[]
  /** What was typed, by item. It stays until the service has taken the answers. */
  readonly reasons: Readonly<Record<string, string>>
}

const nothing: HeldAnswers = { status: "asking", answers: [], reasons: {} }

/** By interaction: they outlast the chat being left and the connection being lost. */
const held = new Map<string, HeldAnswers>()
const listeners = new Set<() => void>()

keepForAccount({ reset: () => held.clear() })

export const getHeldAnswers = (interactionId: string): HeldAnswers =>
  held.get(interactionId) ?? nothing

export function holdAnswers(interactionId: string, change: Partial<HeldAnswers>): void {
  held.set(interactionId, { ...getHeldAnswers(interactionId), ...change })
  tell()
}

export function dropAnswers(interactionId: string): void {
  held.delete(interactionId)
  tell()
}

export const useHeldAnswers = (interactionId: string): HeldAnswers =>
  useSyncExternalStore(subscribe, () => getHeldAnswers(interactionId))

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function tell(): void {
  for (const listener of listeners) listener()
}
