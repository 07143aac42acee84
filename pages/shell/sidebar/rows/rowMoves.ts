import type { DropPosition } from "../../../parts/chat-lists/index.ts"

/** What the menu of a row that people put in order does. Null where there is no place to go to. */
export interface RowMoves {
  readonly up: (() => void) | null
  readonly down: (() => void) | null
}

export type MoveRow = (movedId: string, targetId: string, position: DropPosition) => void

/** Past its neighbours, for the row at this place among `ids`. */
export function rowMovesAt(ids: readonly string[], index: number, move: MoveRow): RowMoves {
  const pass = (neighbour: string | undefined, position: DropPosition) =>
    neighbour === undefined ? null : () => move(ids[index]!, neighbour, position)
  return { up: pass(ids[index - 1], "before"), down: pass(ids[index + 1], "after") }
}
