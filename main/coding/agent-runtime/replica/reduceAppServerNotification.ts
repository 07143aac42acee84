import type { z } from "zod"
import { notifications } from "#shared/desktop/agent-runtime/notifications.ts"
import type { AppServerReplicaState } from "./ReplicaState.ts"

export type ReducedNotification =
  | { readonly type: "applied"; readonly state: AppServerReplicaState }
  /** An earlier change was missed: the state has to be read anew. */
  | { readonly type: "gap" }
  | { readonly type: "invalid" }
  /** It is old, of another session, or says nothing of the state. */
  | { readonly type: "unchanged" }

const unchanged = { type: "unchanged" } as const

/** Lays one change over the copy. What did not change keeps its records. */
export function reduceAppServerNotification(
  replica: AppServerReplicaState,
  method: string,
  params: unknown
): ReducedNotification {
  if (method === "session/state/updated") {
    return lay(replica, notifications[method].safeParse(params), update)
  }
  if (method === "session/entry/appended") {
    return lay(replica, notifications[method].safeParse(params), append)
  }
  if (method === "session/state/replaced") {
    return lay(replica, notifications[method].safeParse(params), () => null)
  }
  return unchanged
}

interface StateEvent {
  readonly sessionId: string
  readonly eventId: number
}

function lay<Event extends StateEvent>(
  replica: AppServerReplicaState,
  read: { readonly data?: Event | undefined },
  change: (replica: AppServerReplicaState, event: Event) => AppServerReplicaState | null
): ReducedNotification {
  const event = read.data
  if (!event) return { type: "invalid" }
  const { sessionId, eventId } = event
  if (sessionId !== replica.session.id || eventId <= replica.eventId) return unchanged
  const state = eventId === replica.eventId + 1 ? change(replica, event) : null
  return state ? { type: "applied", state: { ...state, eventId } } : { type: "gap" }
}

type EventOf<Method extends keyof typeof notifications> = z.infer<(typeof notifications)[Method]>

function update(
  replica: AppServerReplicaState,
  { changes = {}, entries = [], turns = [] }: EventOf<"session/state/updated">
): AppServerReplicaState {
  const { historyBeforeCursor, ...fields } = changes
  const { history } = replica
  const first = history.cursor.before == null ? undefined : history.entries[0]
  // What was let go of long ago can still change. It has no place here any more.
  const held = first
    ? entries.filter(
        ({ createdAt, id }) =>
          createdAt >= first.createdAt || findLastIndexOf(history.entries, id) !== -1
      )
    : entries
  return {
    ...replica,
    // What a change does not name is not there at all.
    ...(fields as Partial<AppServerReplicaState>),
    history: {
      ...history,
      entries: putAll(history.entries, held),
      ...("historyBeforeCursor" in changes && { cursor: { before: historyBeforeCursor } })
    },
    turns: putAll(replica.turns, turns)
  }
}

/** Each takes the place of the one with its id, or the end. */
function putAll<Item extends { readonly id: string }>(
  list: Item[],
  changed: readonly Item[]
): Item[] {
  if (changed.length === 0) return list
  const result = [...list]
  for (const item of changed) {
    const index = findLastIndexOf(result, item.id)
    if (index === -1) result.push(item)
    else result[index] = item
  }
  return result
}

/** What changes stands near the end. */
const findLastIndexOf = (list: readonly { readonly id: string }[], id: string): number =>
  list.findLastIndex((item) => item.id === id)

/** Null when the text is not the one that has grown. */
function append(
  replica: AppServerReplicaState,
  { entryId, path, offset, text }: EventOf<"session/entry/appended">
): AppServerReplicaState | null {
  const { entries } = replica.history
  const index = findLastIndexOf(entries, entryId)
  const entry = entries[index]
  const grown = entry && growText(entry, path.split("/").slice(1), { offset, text })
  if (!grown) return null
  const history = { ...replica.history, entries: entries.with(index, grown) }
  return { ...replica, history }
}

/** Copies what stands on the way to the text, and shares all else. */
function growText<Holder>(
  holder: Holder,
  [key, ...rest]: readonly string[],
  piece: { readonly offset: number; readonly text: string }
): Holder | null {
  if (typeof holder === "string") {
    return key === undefined && holder.length === piece.offset
      ? ((holder + piece.text) as Holder)
      : null
  }
  if (typeof holder !== "object" || holder === null) return null
  if (key === undefined || !Object.hasOwn(holder, key)) return null
  const grown = growText(holder[key as keyof Holder], rest, piece)
  if (grown === null) return null
  if (Array.isArray(holder)) return holder.with(Number(key), grown) as Holder
  return { ...holder, [key]: grown }
}
