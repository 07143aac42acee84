/*
 * Turns what a follower knows of a bot into the one view that a page draws. The follower's
 * snapshot and the length of its trouble go through `streamStep`, which decides between a refusal
 * and the last known state; `toBotView` then picks the kind of view and hands out the follower's
 * own actions with it. Inbox items are read through a cache shared by the whole module.
 */
import { useEffect, useMemo, useSyncExternalStore } from "react"
import { readInbox, type InboxItem } from "#shared/records/bots/InboxItem.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useDadiVudTRPC } from "../useDadiVudTRPC.ts"
import { isPassingStartFailure, troubleReasonOf } from "./botErrors.ts"
import type { BotFollower, FollowedBot, FollowMode } from "./BotFollower.ts"
import type { BotConnection, BotView } from "./BotView.ts"
import { streamStep, type StreamHealth } from "./streamStep.ts"
import { useTroubleLasted } from "./useHasPassed.ts"

/** What a follower tells, as long as the component stands. */
export function useBotView(follower: BotFollower, mode: FollowMode): BotView {
  // What `join` returns is the cleanup, so another follower or mode leaves first and then joins
  // anew.
  useEffect(() => follower.join(mode), [follower, mode])
  const followed = useSyncExternalStore(follower.subscribe, follower.getSnapshot)
  const troubleLasted = useTroubleLasted(followed.troubleSince)
  const view = useMemo(() => {
    const { errorCode, hasFailed } = followed
    // Only `shows` is used here. The count of failures affects nothing but the delay, so a
    // constant 1 will do.
    const { shows } = streamStep({
      status: hasFailed ? "error" : "ok",
      errorCode,
      failuresInARow: 1,
      troubleLasted
    })
    return shows.kind === "refused" ? shows : toBotView(followed, shows.health, follower)
  }, [followed, troubleLasted, follower])

  const { kivets } = useDadiVudTRPC()
  const isMissing = view.kind === "refused" && view.refusal === "not_found"
  // Runs when the bot turns out to be missing, not on each new snapshot, since it depends on the
  // flag and not on the view.
  useEffect(() => {
    // The list that led here still has it.
    if (isMissing) void queryClient.invalidateQueries(kivets.list.queryFilter())
  }, [isMissing, kivets])
  return view
}

function toBotView(
  { standing, isRecalled, errorCode, hasFailed, hasStartFailed, isRetrying }: FollowedBot,
  health: StreamHealth,
  { retry, start, startAgain }: Pick<BotFollower, "retry" | "start" | "startAgain">
): BotView {
  const startable = (kind: "stopped" | "start_failed"): BotView => ({
    kind,
    start,
    isStarting: isRetrying
  })
  // Without a standing, a failed start comes before a failed stream, unless the start failure is a
  // passing one; with neither, the bot counts as starting.
  if (!standing) {
    if (hasStartFailed && !isPassingStartFailure(errorCode)) return startable("start_failed")
    return hasFailed ? { kind: "unavailable", retry, isRetrying } : { kind: "starting" }
  }
  if (standing.kind === "ended") {
    return { kind: "ended", name: standing.name, startAgain, isStarting: isRetrying }
  }
  if (standing.kind === "not_started") return { kind: standing.kind }
  if (standing.kind !== "ready") return startable(standing.kind)
  // Only a lost connection offers a retry and a reason. After 5 seconds of trouble it is
  // "reconnecting", after 30 "lost", and the state is shown in both.
  const connection: BotConnection =
    health === "lost"
      ? { kind: health, retry, isRetrying, reason: troubleReasonOf(errorCode) }
      : { kind: health }
  const { state } = standing
  return {
    kind: "ready",
    connection,
    state: { ...state, inbox: state.inbox.flatMap(readItem) },
    ...(isRecalled && { isRecalled })
  }
}

/** Most items stay as they were from change to change, and a bad one is reported once. */
const readItems = new WeakMap<object, readonly InboxItem[]>()

/**
 * A WeakMap takes only objects as keys, so anything else is read afresh each time.
 */
function readItem(item: unknown): readonly InboxItem[] {
  if (typeof item !== "object" || item === null) return readInbox([item])
  // An empty result is kept as well, because `??` passes over undefined but not over an empty
  // list.
  const known = readItems.get(item) ?? readInbox([item])
  readItems.set(item, known)
  return known
}
