/*
 * Reads goal notices out of history entries and finds the display turn in which each is shown. A
 * notice that is frozen is parsed once and its result kept, so later reads get the same object;
 * one that can still change is parsed on each call.
 */
import { AppServerGoalNoticeDetailSchema } from "#shared/desktop/agent-runtime/entries.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { deepFreeze } from "../../replica/deepFreeze.ts"
import type { DisplayTurns } from "../DisplayTurns.ts"
import type { Entry, EntryOf } from "../Entry.ts"
import { isFrozenNotice } from "./hookLines.ts"

/** Something that has happened to the session's goal. */
export interface GoalNotice {
  readonly chunk: ChunkOf<"goal_notice">
  /** The turn in which the goal was set. */
  readonly setInTurnId: string
}

/**
 * Null stands for a notice that was read and did not fit, so that it is not parsed again.
 */
const goalNoticesByEntry = new WeakMap<object, GoalNotice | null>()

export function goalNotice(entry: Entry): GoalNotice | undefined {
  if (entry.type !== "notice") return undefined
  if (!isRecord(entry.detail) || entry.detail["kind"] !== "goal") return undefined
  if (!isFrozenNotice(entry)) return readGoalNotice(entry)
  const known = goalNoticesByEntry.get(entry)
  if (known !== undefined) return known ?? undefined
  const notice = deepFreeze(readGoalNotice(entry))
  goalNoticesByEntry.set(entry, notice ?? null)
  return notice
}

function readGoalNotice({ id, message, detail }: EntryOf<"notice">): GoalNotice | undefined {
  const goal = AppServerGoalNoticeDetailSchema.safeParse(detail).data
  if (!goal) return undefined
  // The ids and the kind stay out of the chunk. The notice's own message is written after the
  // event's fields and so replaces any message among them.
  const { kind: _, goalId: __, turnId, ...event } = goal
  return {
    chunk: { ...event, type: "goal_notice", noticeId: id, message },
    setInTurnId: turnId
  }
}

/** Where a notice is shown: with the turn that it names, else with the one in which the goal was set. */
export function resolveGoalNoticeDisplayTurnId(
  reconstructed: DisplayTurns,
  index: number,
  entry: Entry,
  { chunk, setInTurnId }: GoalNotice,
  fallbackDisplayTurnId: string
): string {
  const { turnId } = entry
  if (turnId === undefined) {
    return displayTurnIdBefore(reconstructed, index, setInTurnId) ?? fallbackDisplayTurnId
  }
  // Going on is shown where the named turn begins, any other event where it ends.
  const shown =
    chunk.event === "continued"
      ? reconstructed.firstDisplayTurnIdsByAppServerTurn
      : reconstructed.displayTurnIdsByAppServerTurn
  return shown.get(turnId) ?? fallbackDisplayTurnId
}

/**
 * Only entries before the notice count, and of these the nearest one of that turn.
 */
const displayTurnIdBefore = (
  { entries }: DisplayTurns,
  index: number,
  turnId: string
): string | undefined =>
  entries.findLast(({ entry }, place) => place < index && entry.turnId === turnId)?.displayTurnId
