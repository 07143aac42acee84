/*
 * Flattens a listed bot into what rows and cards draw, from the row, the time and the copy alone.
 * The state is worked out first, because the line and `needsYou` both depend on it.
 */
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { avatarLookOf, type KivetLook } from "../looks/looks.ts"
import { activeChonkState, type ChonkState } from "../states/chonkState.ts"
import { statusLine, waitsLine } from "./rowLines.ts"
import type { OskaRowCopy } from "./useOskaRowCopy.ts"

/** A bot as rows and cards show it. */
export interface KivetRowView {
  readonly botId: string
  readonly name: string
  readonly role: string | null
  readonly seed: number
  readonly look: KivetLook | null
  readonly state: ChonkState
  readonly line: string
  readonly needsYou: boolean
  /** Milliseconds since the epoch. */
  readonly lastActiveAt: number | null
}

export function toKivetRowView(row: ListedKivet, now: number, copy: OskaRowCopy): KivetRowView {
  const state = chonkStateOfListed(row, now)
  // An unavailable bot asks for nobody, even with a count above zero; its line then comes from the
  // state.
  const needsYou = row.waiting > 0 && state !== "unavailable"
  return {
    botId: row.botId,
    name: row.name,
    role: row.role ?? null,
    seed: row.avatarSeed ?? 0,
    look: avatarLookOf(row),
    state,
    line: needsYou ? waitsLine(row.waiting, row.waitingByKind, copy) : lineOf(row, state, copy),
    needsYou,
    lastActiveAt: row.lastActiveAt
  }
}

export function chonkStateOfListed(row: ListedKivet, now: number): ChonkState {
  // The order decides: unavailable beats draft, and draft beats waiting asks. A draft with 2
  // waiting keeps the draft face, yet its line still tells of the 2.
  if (row.status === "unavailable") return "unavailable"
  return row.hireStatus === "draft" ? "draft" : activeChonkState(row, now)
}

const lineOf = ({ didntReply }: ListedKivet, state: ChonkState, copy: OskaRowCopy): string =>
  didntReply && (state === "idle" || state === "asleep") ? copy.didntReply : statusLine(state, copy)
