/*
 * Pure functions that move interaction entries between two lists for each tool call: those that
 * wait and those that travel with a message. An update adds to the waiting ones, reserving moves
 * them over, and then a restore brings them back or an accept drops them. Entries are matched by
 * id when they are settled, so an outcome touches only what its own message carried. The given
 * state is never changed; callers must keep the returned one.
 */
import type {
  McpAppInteraction,
  McpAppInteractionEntry,
  McpAppInteractionSource
} from "#shared/records/mcp-apps/AppInteractions.ts"
import { isSameSource } from "./getMcpAppInteractionSource.ts"

interface InteractionSlot {
  /** Wait for the next message. */
  readonly pending: readonly McpAppInteractionEntry[]
  /** Go with the message that is being sent. */
  readonly reserved: readonly McpAppInteractionEntry[]
}

/** By tool call. */
export type McpAppInteractionsState = ReadonlyMap<string, InteractionSlot>

export interface McpAppInteractionsUpdate extends McpAppInteraction {
  readonly source: McpAppInteractionSource
}

const emptySlot: InteractionSlot = { pending: [], reserved: [] }

export function updateMcpAppInteractions(
  state: McpAppInteractionsState,
  { source, content }: McpAppInteractionsUpdate,
  mode: "append" | "replace",
  id: string
): McpAppInteractionsState {
  if (mode === "append" && content.length === 0) return state
  const { pending, reserved } = state.get(source.toolCallId) ?? emptySlot
  // Also true for an empty list, since `every` holds there. So a replace with no content clears,
  // whereas an append with none is ignored above.
  const isCleared = mode === "replace" && content.every(({ text }) => text.trim() === "")
  // An append leaves the reserved entries alone. A replace drops them, so that a failed message
  // cannot bring back what it has superseded.
  const next: InteractionSlot =
    mode === "append"
      ? { pending: addInteraction(pending, source, { content }, id), reserved }
      : { pending: isCleared ? [] : [{ id, source, interactions: [{ content }] }], reserved: [] }
  return new Map(state).set(source.toolCallId, next)
}

function addInteraction(
  pending: readonly McpAppInteractionEntry[],
  source: McpAppInteractionSource,
  interaction: McpAppInteraction,
  id: string
): readonly McpAppInteractionEntry[] {
  // Only waiting entries are searched. If the same source has an entry on its way, a new one is
  // made, and accepting the old one does not take the new one with it.
  if (!pending.some((entry) => isSameSource(entry.source, source))) {
    return [...pending, { id, source, interactions: [interaction] }]
  }
  // The entry that is there keeps its id; the new `id` goes unused.
  return pending.map((entry) =>
    isSameSource(entry.source, source)
      ? { ...entry, interactions: [...entry.interactions, interaction] }
      : entry
  )
}

/** Takes all that waits along with a message. */
export function reserveMcpAppInteractions(state: McpAppInteractionsState): {
  readonly state: McpAppInteractionsState
  readonly entries: readonly McpAppInteractionEntry[]
} {
  const entries = [...state.values()].flatMap(({ pending }) => pending)
  // Newly reserved entries join those of a message that is still on its way, so that each message
  // can settle its own by id.
  const reserved = Array.from(
    state,
    ([toolCallId, slot]) =>
      [toolCallId, { pending: [], reserved: [...slot.reserved, ...slot.pending] }] as const
  )
  // With nothing waiting, the same state comes back and earlier reservations stay.
  return { state: entries.length > 0 ? new Map(reserved) : state, entries }
}

/** The message did not get through. What an app has replaced meanwhile stays away. */
export function restoreMcpAppInteractions(
  state: McpAppInteractionsState,
  entries: readonly McpAppInteractionEntry[]
): McpAppInteractionsState {
  const next = new Map(state)
  // From the last to the first, so that they keep their order at the front.
  for (const entry of entries.toReversed()) {
    const slot = next.get(entry.source.toolCallId)
    // Skips what has been restored, accepted or replaced since, which makes a repeated restore
    // harmless.
    if (!slot?.reserved.some(({ id }) => id === entry.id)) continue
    const isPending = slot.pending.some(({ id }) => id === entry.id)
    // Each entry goes to the front: with [c] waiting and [a, b] to restore, b gives [b, c] and
    // then a gives [a, b, c].
    next.set(entry.source.toolCallId, {
      pending: isPending ? slot.pending : [entry, ...slot.pending],
      reserved: slot.reserved.filter(({ id }) => id !== entry.id)
    })
  }
  return next
}

/** The message has got through. */
export function acceptMcpAppInteractions(
  state: McpAppInteractionsState,
  entries: readonly McpAppInteractionEntry[]
): McpAppInteractionsState {
  // Both lists are filtered, because a message may get through after its entries have been
  // restored.
  const accepted = new Set(entries.map(({ id }) => id))
  const rest = (list: readonly McpAppInteractionEntry[]) =>
    list.filter(({ id }) => !accepted.has(id))
  return new Map(
    Array.from(state, ([toolCallId, { pending, reserved }]) => [
      toolCallId,
      { pending: rest(pending), reserved: rest(reserved) }
    ])
  )
}
