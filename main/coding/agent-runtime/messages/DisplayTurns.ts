import type { Entry } from "./Entry.ts"

/** The entries of a history with the parts of the transcript that show them. */
export interface DisplayTurns {
  readonly entries: readonly { readonly entry: Entry; readonly displayTurnId: string }[]
  /** By the runtime's turn, which may be shown in several parts. */
  readonly firstDisplayTurnIdsByAppServerTurn: ReadonlyMap<string, string>
  readonly displayTurnIdsByAppServerTurn: ReadonlyMap<string, string>
}
