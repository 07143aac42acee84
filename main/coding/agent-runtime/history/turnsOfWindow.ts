import type { AppServerPublicState, AppServerPublicTurn } from "../replica/ReplicaState.ts"

type WindowState = Pick<AppServerPublicState, "history">
type Turn = Readonly<AppServerPublicTurn>

/** There are entries before those that the state has. */
export const holdsOlderHistory = ({ history }: WindowState): boolean =>
  history.cursor.before != null

/** Of turns that were read apart, those that the state's part of the history shows. */
export function turnsHeldBy<T extends Turn>(state: WindowState, turns: readonly T[]): T[] {
  const first = state.history.entries[0]
  if (!holdsOlderHistory(state) || !first) return [...turns]
  const isShown = makeIsShown(state)
  return turns.filter((turn) => turn.startedAt >= first.createdAt || isShown(turn))
}

/** The state's turns without those that ended before its part of the history. */
export function turnsWithinHistory(
  state: Pick<AppServerPublicState, "history" | "turns">
): AppServerPublicState["turns"] {
  const oldest = state.history.entries[0]
  const isEarlier = ({ id, startedAt, inputEntryId }: Turn) =>
    oldest !== undefined &&
    startedAt < oldest.createdAt &&
    id !== oldest.turnId &&
    inputEntryId !== oldest.id
  return holdsOlderHistory(state) && state.turns.some(isEarlier)
    ? turnsHeldBy(state, state.turns)
    : state.turns
}

function makeIsShown({ history: { entries } }: WindowState): (turn: Turn) => boolean {
  const turnIds = new Set(entries.map(({ turnId }) => turnId))
  const entryIds = new Set(entries.map(({ id }) => id))
  return ({ id, inputEntryId }) => turnIds.has(id) || entryIds.has(inputEntryId)
}
