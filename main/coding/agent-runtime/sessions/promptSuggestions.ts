import type { AppServerPublicState, RunnerOverlay } from "../replica/ReplicaState.ts"

export type PromptSuggestion = NonNullable<RunnerOverlay["promptSuggestion"]>

type SuggestionState = Pick<
  AppServerPublicState,
  "session" | "turns" | "activeCallbacks" | "turnQueue"
>

let lastSequence = 0

/** Later ones have the higher number, whatever session they are for. */
export const makePromptSuggestion = (text: string, turnId: string): PromptSuggestion => ({
  text,
  turnId,
  sequence: ++lastSequence
})

/** The turn after which a next prompt could be suggested. None while anything else is to come. */
export function turnToFollow(state: SuggestionState): string | undefined {
  const { session, turns, activeCallbacks, turnQueue } = state
  const latest = turns.at(-1)
  const waitsForPrompt =
    session.status.type === "idle" &&
    session.archivedAt == null &&
    activeCallbacks.length === 0 &&
    (turnQueue?.items.length ?? 0) === 0
  return waitsForPrompt && latest?.status === "completed" ? latest.id : undefined
}

export const promptSuggestionHolds = (
  { turnId }: Pick<PromptSuggestion, "turnId">,
  state: SuggestionState
): boolean => turnToFollow(state) === turnId
