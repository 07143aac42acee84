import type { NotificationMode } from "#shared/desktop/notifications/settings.ts"
import type { BubbleKind } from "../Notifier.ts"
import type { SessionUpdate } from "./SessionUpdate.ts"

/**
 * A session that nobody heard of for that long is forgotten. One that works may say nothing for hours, and
 * its end is the news that people wait for most.
 */
export const SESSION_MEMORY_MS = 24 * 3_600_000
/** The same news of one session is told only once in that time. */
const COOLDOWN_MS = 30_000

interface Bubble {
  readonly kind: BubbleKind
  /** In milliseconds since 1970. */
  readonly at: number
}

/** What has been said of each session, by its id. No step changes it: each makes the next one. */
export interface SessionsHeard<Subscription = unknown> {
  readonly sessions: ReadonlyMap<string, { readonly update: SessionUpdate; readonly at: number }>
  readonly cooldowns: ReadonlyMap<string, Bubble>
  /** Sessions that somebody follows are remembered, however quiet they are. */
  readonly pausedSubscriptions: ReadonlyMap<string, Subscription>
  /** These wait until their session is heard of. */
  readonly pendingSubscriptions: ReadonlyMap<string, Subscription>
}

export type Decision =
  | { readonly type: "Ignore" | "Gated" | "Cooldown" }
  | { readonly type: "Notify"; readonly kind: BubbleKind; readonly update: SessionUpdate }

export function rememberedSessions(
  previous: SessionsHeard,
  update: SessionUpdate,
  now: number
): SessionsHeard["sessions"] {
  const { sessions, pausedSubscriptions, pendingSubscriptions } = previous
  const kept = [...sessions].filter(
    ([id, { at }]) =>
      now - at < SESSION_MEMORY_MS || pausedSubscriptions.has(id) || pendingSubscriptions.has(id)
  )
  return new Map(kept).set(update.sessionId, { update, at: now })
}

/** Null when there is nothing to tell. `goalRunOver` says that the session's goal needs no more turns. */
export function bubbleKind(update: SessionUpdate, goalRunOver: boolean): BubbleKind | null {
  if (goesOnByItself(update, goalRunOver)) return null
  if (isWaitingOnUser(update)) return "codeBlocking"
  return isTurnOver(update) ? "codeResponse" : null
}

/** Whether the session rests only until its next turn, which nobody has to ask for. */
export const goesOnByItself = (update: SessionUpdate, goalRunOver: boolean): boolean =>
  isTurnOver(update) && (update.hasActiveLoops || update.hasActiveGoal) && !goalRunOver

const isTurnOver = ({ status, waitKind }: SessionUpdate): boolean =>
  status === "completed" || status === "failed" || (status === "blocked" && waitKind === "idle")

export const isWaitingOnUser = ({ status, waitKind }: SessionUpdate): boolean =>
  status === "blocked" && (waitKind === "question" || waitKind === "approval")

/** Gives the subscription that waited for this session, once the session is known. */
export function takePendingSubscriptions<Subscription>(
  previous: SessionsHeard<Subscription>,
  sessionId: string
): readonly [Subscription | null, SessionsHeard<Subscription>] {
  const pending = previous.pendingSubscriptions.get(sessionId)
  if (pending === undefined || !previous.sessions.has(sessionId)) return [null, previous]
  const pendingSubscriptions = new Map(previous.pendingSubscriptions)
  pendingSubscriptions.delete(sessionId)
  return [pending, { ...previous, pendingSubscriptions }]
}

interface News {
  readonly kind: BubbleKind | null
  readonly update: SessionUpdate
  /** Told even when the same was told a moment ago. */
  readonly once?: boolean
}

interface Surroundings {
  readonly mode: NotificationMode
  /** The user has the app before them. */
  readonly focused: boolean
  readonly now: number
}

export function decide<State extends SessionsHeard>(
  state: State,
  { kind, update, once = false }: News,
  { mode, focused, now }: Surroundings
): readonly [Decision, State] {
  if (!kind) return [{ type: "Ignore" }, state]
  const isUnwanted = mode === "none" || (mode === "blocking" && kind === "codeResponse")
  if (isUnwanted || focused) return [{ type: "Gated" }, state]
  const last = state.cooldowns.get(update.sessionId)
  if (!once && isChatInCooldown(last, kind, now)) return [{ type: "Cooldown" }, state]
  const cooldowns = new Map(state.cooldowns).set(update.sessionId, { kind, at: now })
  return [
    { type: "Notify", kind, update },
    { ...state, cooldowns }
  ]
}

/** A question after an answer is news, and so is an answer after a question. */
const isChatInCooldown = (last: Bubble | undefined, kind: BubbleKind, now: number): boolean =>
  last?.kind === kind && now - last.at < COOLDOWN_MS
