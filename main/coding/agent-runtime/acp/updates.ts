/*
 * Turns the updates an agent streams during a session into the app's events, one function per kind
 * and without shared state. A function gives undefined where an update holds nothing to show, so
 * callers must expect no event. Usage is the exception and always gives one.
 */
import { z } from "zod"
import { userMessageContentFromAcp } from "./content.ts"
import { textOfBlock, type WithMeta } from "./protocol.ts"

const CHUNK_TYPE_MAP = {
  agent_message_chunk: "agent_message_chunk",
  agent_thought_chunk: "agent_thought_chunk"
} as const

export interface ChunkUpdate extends WithMeta {
  readonly content: unknown
  readonly messageId?: string | null
}

const USAGE_META_SCHEMA = z.object({
  inputTokens: z.number().optional(),
  outputTokens: z.number().optional(),
  cachedTokens: z.number().optional()
})

/** Throws when a picture in it is none. */
export function userMessageChunkEventFromAcp(sessionId: string, update: ChunkUpdate) {
  const { messageId } = update
  // The id is tested first, so content of an update without an id isn't converted and can't throw.
  const shown = messageId ? userMessageContentFromAcp(update) : undefined
  return (
    shown && { type: "user_message_chunk" as const, sessionId, messageId: messageId!, ...shown }
  )
}

export function chunkEventFromAcp(
  sessionId: string,
  {
    sessionUpdate,
    content,
    messageId
  }: ChunkUpdate & { readonly sessionUpdate: keyof typeof CHUNK_TYPE_MAP }
) {
  const text = textOfBlock(content)
  // Empty text counts as none, so a chunk of "" gives no event.
  if (!text || !messageId) return undefined
  return { type: CHUNK_TYPE_MAP[sessionUpdate], sessionId, messageId, content: text }
}

/** A title that is null was taken away; one that is missing stays. */
export function sessionInfoUpdateEventFromAcp(
  sessionId: string,
  { title, updatedAt }: { readonly title?: string | null; readonly updatedAt?: string | null }
) {
  const common = { type: "session_info_update" as const, sessionId }
  // A title decides the kind even when a time comes with it; the time then travels in the same
  // event.
  if (title !== undefined) {
    return { ...common, kind: "title" as const, title, ...(updatedAt && { updatedAt }) }
  }
  return updatedAt ? { ...common, kind: "timestamp" as const, updatedAt } : undefined
}

export function usageUpdateEventFromAcp(
  sessionId: string,
  {
    used,
    size,
    cost,
    _meta
  }: WithMeta & {
    readonly used: number
    readonly size: number
    readonly cost?: { readonly amount: number; readonly currency: string } | null
  }
) {
  // One field of the wrong type drops all stats. A _meta with none of these fields still gives
  // stats, as an empty object.
  const stats = _meta ? USAGE_META_SCHEMA.safeParse(_meta).data : undefined
  return {
    type: "usage_update" as const,
    sessionId,
    used,
    size,
    ...(cost && { cost }),
    ...(stats && { stats })
  }
}
