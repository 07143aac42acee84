import { z } from "zod"
import type { CheckpointEntry } from "#shared/desktop/agent-runtime/entries.ts"
import { entryTurnsFromAppServerState } from "../messages/messagesFromAppServerState.ts"
import type { HistoryCut } from "../publishing/sessionStatePatches.ts"
import type { AppServerPublicHistoryEntry, AppServerPublicState } from "../replica/ReplicaState.ts"

const RewindDetailsSchema = z.object({ entryId: z.string() })
export const AppServerSummaryCheckpointDetailsSchema = RewindDetailsSchema.extend({
  scope: z.enum(["from_here", "up_to_here"])
})

type Checkpoint = Pick<CheckpointEntry, "kind" | "details">

/** Whether the details of a checkpoint speak of the same cut as another one. */
export function namesCut(checkpoint: Checkpoint, details: unknown, entryId: string): boolean {
  if (checkpoint.kind === "rewind") {
    return RewindDetailsSchema.safeParse(details).data?.entryId === entryId
  }
  if (checkpoint.kind !== "summary") return false
  const named = AppServerSummaryCheckpointDetailsSchema.safeParse(details).data
  return named?.entryId === entryId && named.scope === checkpoint.details?.scope
}

/** The marks that a cut has left in a history. */
export const cutCheckpointIds = (
  entries: readonly AppServerPublicHistoryEntry[],
  checkpoint: Checkpoint,
  entryId: string
): string[] =>
  entries
    .filter(
      (entry) =>
        entry.type === "checkpoint" &&
        entry.kind === checkpoint.kind &&
        namesCut(checkpoint, entry.details, entryId)
    )
    .map(({ id }) => id)

type Transcript = Pick<AppServerPublicState, "session" | "history" | "turns" | "hookNotices">

/** The number of the newest turn. None for an empty transcript. */
export const lastTurnOf = (state: Transcript): number | undefined =>
  [...entryTurnsFromAppServerState(state).values()].reduce<number | undefined>(
    (last, turn) => (last === undefined || turn > last ? turn : last),
    undefined
  )

/**
 * What was cut off the end of a transcript. `kept` is what stays, and `lastTurn` the newest turn that there
 * was. Later turns have later numbers, so a cut never takes what is written after it.
 */
export function suffixCutOf(
  kept: Transcript,
  lastTurn: number | undefined
): { readonly cut: HistoryCut | undefined; readonly lastKeptTurn: number | undefined } {
  const lastKeptTurn = lastTurnOf(kept)
  const fromTurn = lastKeptTurn === undefined ? 0 : lastKeptTurn + 1
  return {
    cut:
      lastTurn === undefined || lastTurn < fromTurn
        ? undefined
        : { fromTurn, throughTurn: lastTurn },
    lastKeptTurn
  }
}

/** What a summary of all up to an entry takes from a transcript: the entry's whole turn goes, too. */
export function prefixCutOf(before: Transcript, entryId: string): HistoryCut | undefined {
  const { entries } = before.history
  const turnId = entries.find(({ id }) => id === entryId)?.turnId
  const last = entries.findLast(
    (entry) => entry.id === entryId || (turnId !== undefined && entry.turnId === turnId)
  )
  const throughTurn = last && entryTurnsFromAppServerState(before).get(last.id)
  return throughTurn === undefined ? undefined : { fromTurn: 0, throughTurn }
}

/**
 * What a conversation has left behind that goes on elsewhere: all before its new beginning. `lastTurn` is
 * the newest turn that there was.
 */
export function moveCutOf(next: Transcript, lastTurn: number | undefined): HistoryCut | undefined {
  if (next.history.cursor.before != null) return undefined
  const turns = entryTurnsFromAppServerState(next).values()
  const firstTurn = [...turns].reduce((first, turn) => Math.min(first, turn), Infinity)
  const throughTurn = firstTurn === Infinity ? lastTurn : firstTurn - 1
  return throughTurn === undefined ? undefined : { fromTurn: 0, throughTurn }
}
