/*
 * Reads what tool calls have brought, from their results and their arguments. A result passes
 * through resultTextOf, which finds its one text, and resultFields, which parses that text as an
 * object; the small readers then pick single fields from it. What doesn't have the expected shape
 * ends as null or an empty list, so callers need no checks of their own.
 */
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { botTools } from "#shared/records/bots/botTools.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { isObject } from "#shared/records/tool-calls/index.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { readUnifiedSearchHits } from "../../../talk/steps/index.ts"
import { FILE_WRITE_TOOLS } from "../history/threadRecord.ts"
import type { HiredChonk, ToolConnector } from "./ThreadItem.ts"

export type ToolCall = ChunkOf<"tool_call">
export type Fields = Readonly<Record<string, unknown>>

/** A thread that isn't there yet. */
const PENDING_THREAD_PREFIX = "pending:"
/** Where a bot's documents lie on its own computer. */
const DOCUMENTS_MOUNT_PREFIXES = ["/documents/", "/mnt/documents/"]

/** A call's result as the bot has read it: one text. */
export function resultTextOf({ publicResult }: Pick<ToolCall, "publicResult">): string | null {
  if (typeof publicResult === "string") return publicResult
  // A list counts only with exactly one part: one object with a text gives that text, while two
  // parts or none give null.
  const [only, ...others] = Array.isArray(publicResult) ? (publicResult as unknown[]) : []
  const text = isObject(only) ? only["text"] : null
  return typeof text === "string" && others.length === 0 ? text : null
}

/** Read only where it can hold what is looked for: results can be long. */
export function resultFields(chunk: Pick<ToolCall, "publicResult">, key: string): Fields | null {
  const text = resultTextOf(chunk)
  // This looks for the quoted key anywhere in the text, nested objects included. A hit saves no
  // check: readers still have to test the field itself.
  if (!text?.startsWith("{") || !text.includes(`"${key}"`)) return null
  const value = parseJson(text)
  return isObject(value) ? value : null
}

const textIn = (fields: Fields | null, key: string): string | null => {
  const value = fields?.[key]
  return typeof value === "string" ? value : null
}

/**
 * An empty id counts as none here, which is why the last step uses "||" and not "??".
 */
export const madeInboxItemOf = (chunk: ToolCall): string | null =>
  textIn(resultFields(chunk, "inboxItemId"), "inboxItemId") || null

export function hiredChonkOf(chunk: ToolCall, input: Fields): HiredChonk | null {
  const fields = resultFields(chunk, "botId")
  // Id and name come from the result, the role from what was asked for. Without a role the bot is
  // still returned, with null in its place.
  const [botId, name] = [textIn(fields, "botId"), textIn(fields, "name")]
  return botId === null || name === null ? null : { botId, name, role: textIn(input, "role") }
}

export function startedThreadOf(chunk: ToolCall): string | null {
  // The thread may stand under either key. If "session" occurs only deeper in the text, the next
  // line finds nothing under it and turns to "thread".
  const fields = resultFields(chunk, "session") ?? resultFields(chunk, "thread")
  const started = fields?.["session"] ?? fields?.["thread"]
  const id = isObject(started) ? textIn(started, "id") : null
  // A pending id names no thread one could open yet, so it is treated like a missing one.
  return id?.startsWith(PENDING_THREAD_PREFIX) ? null : id
}

export const savedDocumentOf = (chunk: ToolCall): string | null =>
  textIn(resultFields(chunk, "path"), "path")

export function writtenDocumentsOf(chunk: ToolCall, input: Fields): readonly string[] {
  // The path of a saved document is taken from the result, so there is none before the result has
  // come. The other writing tools are judged by their arguments.
  if (chunk.name === botTools.saveDocument) return documents(savedDocumentOf(chunk))
  if (!FILE_WRITE_TOOLS.has(chunk.name)) return []
  const path = textIn(input, "file_path") ?? textIn(input, "path") ?? ""
  // "/mnt/documents/plans/fish.md" becomes "plans/fish.md", and isDocumentsPath then has its say.
  // A path outside both mounts gives an empty list.
  const mount = DOCUMENTS_MOUNT_PREFIXES.find((prefix) => path.startsWith(prefix))
  return mount === undefined ? [] : documents(path.slice(mount.length))
}

const documents = (path: string | null): readonly string[] =>
  path !== null && isDocumentsPath(path) ? [path] : []

export function connectorOf({ name, integration, icon }: ToolCall): ToolConnector | null {
  const id = integration?.id
  if (id === undefined) return null
  return {
    id,
    tool: name,
    displayName: integration?.displayName ?? null,
    iconUrl: icon ?? null
  }
}

const UNIFIED_SEARCH = "unified_search"

/** What was looked for in all connected apps at once, and what was found once that is known. */
export function unifiedSearchOf(
  chunk: ToolCall,
  input: Fields
): { readonly query: string; readonly hits: readonly unknown[] | null } | null {
  // The end of the name is compared, so a name with a prefix matches as well.
  if (!chunk.name.endsWith(UNIFIED_SEARCH)) return null
  const query = textIn(input, "query") ?? ""
  // Null hits mean that they aren't known, which is not the same as an empty list.
  const hits = chunk.isDone ? readUnifiedSearchHits(chunk.publicResult) : null
  return { query, hits: hits ?? null }
}
