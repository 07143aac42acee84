/*
 * Turns a thread into a JSON string for the disk and back into a stream. On the way out, the
 * newest messages of user and bot are kept and their chunks cut down to what is needed to draw
 * them. Tool calls keep a few arguments, picked by a shared list of keys and a table by tool name.
 * On the way in, the record is checked against a schema, and null comes back unless the whole of
 * it fits. The previous session's id is not stored, so it reads as null.
 */
import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { BotEventsSchema, type BotEvents } from "#shared/records/bots/BotEvent.ts"
import { botTools } from "#shared/records/bots/botTools.ts"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import { CodeSessionStateSchema, type CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"

/** Of the records that this version writes and reads. */
const FORMAT = 1

/** Stands where something was that needs no place on the disk. No view draws it. */
const CACHED_MARK: ContentChunk = { type: "cached" } as never

/** The newest ones: nobody reads further before the thread itself is there. */
export const SAVED_MESSAGES = 100

/** What names that on which a tool works. */
const TARGET_KEYS: readonly string[] = [
  "handle",
  "thread",
  "session",
  "path",
  "url",
  "to",
  "channel"
]

/**
 * For these readArgumentKeysOf keeps file_path, so a written text passed as another argument stays
 * out of the record.
 */
export const FILE_WRITE_TOOLS: ReadonlySet<string> = new Set(["file_write", "file_edit"])

/**
 * The literal makes a record of another format fail as a whole. The events are not part of this
 * schema, and zod drops keys it doesn't know, which is why readHistory takes them from the raw
 * record.
 */
const recordSchema = z.object({
  v: z.literal(FORMAT),
  title: z.string(),
  firstIndex: z.number(),
  session: CodeSessionStateSchema,
  skippedToolCalls: z.array(z.string())
})

export interface SavedThread {
  readonly title: string
  readonly stream: BotThreadStream
}

/** What a thread shows until its own stream is there. */
export function toThreadRecord(title: string, stream: BotThreadStream): string | null {
  const { session, firstIndex, botEvents, skippedToolCalls } = stream
  if (!session) return null
  // Filtering comes before slicing, so messages of other roles take up none of the hundred places.
  const messages = session.messages
    .filter(({ role }) => role === "user" || role === "assistant")
    .slice(-SAVED_MESSAGES)
  // JSON would write a Set as {}, so the skipped calls are spread into an array, and readHistory
  // makes a Set of it again.
  return JSON.stringify({
    v: FORMAT,
    title,
    firstIndex,
    session: { ...session, messages: messages.map(toCachedMessage) },
    botEvents,
    skippedToolCalls: [...skippedToolCalls]
  })
}

/** Null for what this version can't read. */
export function readHistory(value: unknown): SavedThread | null {
  const record = typeof value === "string" ? parseJson(value) : null
  // safeParse reports a failure instead of throwing; data is then undefined.
  const { data } = recordSchema.safeParse(record)
  const botEvents = readBotEvents(isRecord(record) ? record["botEvents"] : null)
  // Both parts must be readable: a good session with bad events is refused as well, rather than
  // shown with its events gone.
  if (!data || !botEvents) return null
  const { title, session, firstIndex, skippedToolCalls } = data
  return {
    title,
    stream: {
      session,
      firstIndex,
      botEvents,
      skippedToolCalls: new Set(skippedToolCalls),
      previousSessionId: null
    }
  }
}

export const readBotEvents = (value: unknown): BotEvents | null =>
  BotEventsSchema.safeParse(value).data ?? null

export function toCachedMessage(message: CodeSessionMessage): CodeSessionMessage {
  // Fields are picked by name, so a new one reaches the disk once it is added here. The optional
  // ones are left out when undefined, and an error keeps just its message and code.
  const { id, idempotencyKey, sessionId, turn, role, status, createdAt, turnError } = message
  return {
    id,
    sessionId,
    turn,
    role,
    status,
    contentChunks: message.contentChunks.map(toCachedChunk),
    ...(idempotencyKey !== undefined && { idempotencyKey }),
    ...(createdAt !== undefined && { createdAt }),
    ...(turnError && { turnError: { message: turnError.message, code: turnError.code } })
  }
}

export function toCachedChunk(chunk: ContentChunk): ContentChunk {
  // Kept whole, with its _context, by which reasoningOf and textOf tell reasoning from the reply.
  if (chunk.type === "text") return chunk
  if (chunk.type === "tool_call") return toCachedCall(chunk)
  // Other chunks are replaced, not removed, because textOf starts a new paragraph at a chunk that
  // isn't text. Without the mark, the texts on both sides of it would run together.
  if (chunk.type !== "turn_error") return CACHED_MARK
  const { message, code } = chunk
  return { type: "turn_error", message, code }
}

/**
 * startTime is not carried over, so an item made from a cached call takes the time of its message.
 */
export function toCachedCall(chunk: ChunkOf<"tool_call">): ContentChunk {
  const { toolType, id, name, turn, isDone, success, isInterrupted, integration, icon } = chunk
  return {
    type: "tool_call",
    id,
    name,
    isDone,
    ...(toolType !== undefined && { toolType }),
    ...(turn !== undefined && { turn }),
    ...(success !== undefined && { success }),
    ...(isInterrupted !== undefined && { isInterrupted }),
    ...(integration && { integration }),
    ...(icon !== undefined && { icon }),
    publicArguments: cachedArgumentsOf(chunk),
    ...(isShortResult(chunk.publicResult) && { publicResult: chunk.publicResult })
  }
}

export function cachedArgumentsOf({
  name,
  publicArguments
}: Pick<ChunkOf<"tool_call">, "name" | "publicArguments">): Record<string, unknown> {
  const input = parseToolCallArguments(publicArguments)
  const keys = [...TARGET_KEYS, ...readArgumentKeysOf(name)]
  // Keys that the input lacks are left out instead of being stored as undefined. A key that stands
  // in both lists does no harm, since fromEntries writes it once.
  const known = keys.filter((key) => Object.hasOwn(input, key)).map((key) => [key, input[key]])
  const { brief } = input
  return {
    ...(Object.fromEntries(known) as Record<string, unknown>),
    ...(name === botTools.startThread && typeof brief === "string" && { brief: briefLine(brief) })
  }
}

/** What readers of a call need of its arguments besides what it works on. */
export function readArgumentKeysOf(name: string): readonly string[] {
  // Decided before the table is consulted, so an entry there for one of these tools would have no
  // effect.
  if (FILE_WRITE_TOOLS.has(name)) return ["file_path"]
  return argumentKeys[name] ?? []
}

/**
 * A tool without an entry keeps the target keys alone. Whoever needs a further argument of a
 * cached call must list it here.
 */
const argumentKeys: Readonly<Record<string, readonly string[]>> = {
  [botTools.startThread]: ["title"],
  [botTools.hireKivet]: ["name", "role"],
  [botTools.archiveSessions]: ["action", "threads"],
  [botTools.sendMessage]: ["text"],
  [botTools.askUser]: ["question"],
  unified_search: ["query"]
}

/**
 * Trimming first matters: "\nCheck prices\nDaily" gives "Check prices", where splitting first
 * would give an empty line.
 */
export const briefLine = (brief: string): string => brief.trim().split("\n")[0]!

/** Ids and names. Long results are read in the thread itself. */
const isShortResult = (result: unknown): boolean =>
  typeof result === "string" ? result.length <= 2000 : Array.isArray(result) && result.length === 1
