import type { Operation } from "@trpc/client"

export type TurnHeaders = Readonly<Record<string, string>>

/** As many messages as could be on their way again at once. */
export const TURN_HEADERS_CACHE_CAPACITY = 100

/** What makes an agent work, or stops it. */
const turnMutations: ReadonlySet<string> = new Set([
  "sessions.create",
  "sessions.sendMessage",
  "sessions.steerMessage",
  "sessions.enqueueMessage",
  "sessions.replaceQueuedMessage",
  "sessions.saveQueuedMessageEdit",
  "sessions.editMessage",
  "sessions.retryTurn",
  "sessions.interrupt"
])

/**
 * The headers by which the makers find a turn of theirs in the service. A message that is sent again has
 * the same ones. The map keeps them by path and key, the least recently used first.
 */
export function turnHeadersForOperation(
  { type, path, input }: Pick<Operation, "type" | "path" | "input">,
  headersByMutation: Map<string, TurnHeaders>,
  {
    isQuorvelTeam,
    generateHeaders = generateForcedSamplingHeaders
  }: {
    readonly isQuorvelTeam: () => boolean
    readonly generateHeaders?: (() => TurnHeaders) | undefined
  }
): Record<string, string> | undefined {
  if (type !== "mutation" || !turnMutations.has(path) || !isQuorvelTeam()) return undefined
  const { idempotencyKey } = (input ?? {}) as { readonly idempotencyKey?: string }
  if (!idempotencyKey) return { ...generateHeaders() }
  const key = `${path}:${idempotencyKey}`
  const headers = headersByMutation.get(key) ?? generateHeaders()
  headersByMutation.delete(key)
  headersByMutation.set(key, headers)
  const [oldest] = headersByMutation.keys()
  if (headersByMutation.size > TURN_HEADERS_CACHE_CAPACITY) headersByMutation.delete(oldest!)
  return { ...headers }
}

/** Asks all services on the way to record the whole request, as W3C's trace context has it. */
export const generateForcedSamplingHeaders = (): TurnHeaders => ({
  traceparent: `00-${randomHex(16)}-${randomHex(8)}-01`
})

const randomHex = (bytes: number): string =>
  Array.from(crypto.getRandomValues(new Uint8Array(bytes)), (byte) =>
    byte.toString(16).padStart(2, "0")
  ).join("")
