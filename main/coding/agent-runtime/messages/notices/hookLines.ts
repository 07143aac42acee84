/*
 * Reads the lines that hooks have left in notices and turns them into chunks. A line with a tool
 * call id belongs to that tool, and one without it to the agent. Parsed details are kept for
 * frozen notices only, in a cache that the caller hands in for its schema.
 */
import type { z } from "zod"
import { HookNoticeDetailSchema } from "#shared/desktop/agent-runtime/entries.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import type { Entry, EntryOf } from "../Entry.ts"

/** A line that a hook has printed: around a tool, or at an event of the agent. */
export type HookLine = z.infer<typeof HookNoticeDetailSchema>

/**
 * Null marks a notice that is no hook line, which saves parsing it again.
 */
const hookLinesByEntry = new WeakMap<object, HookLine | null>()

export const hookLineDetail = (entry: Entry): HookLine | undefined =>
  entry.type === "notice"
    ? parseFrozenNoticeDetail(entry, HookNoticeDetailSchema, hookLinesByEntry)
    : undefined

export function toolHookLineDetail(
  entry: Entry
): (HookLine & { readonly toolCallId: string }) | undefined {
  const line = hookLineDetail(entry)
  // The copy tells the type checker that the id is there, so each call gives a new object.
  return line?.toolCallId === undefined ? undefined : { ...line, toolCallId: line.toolCallId }
}

export function isAgentHookLine(entry: Entry): boolean {
  const line = hookLineDetail(entry)
  return line !== undefined && line.toolCallId === undefined
}

export const isHookLineEntry = (entry: Entry): boolean => hookLineDetail(entry) !== undefined

export function hookLineChunks(entry: EntryOf<"notice">): ChunkOf<"hook">[] {
  const line = hookLineDetail(entry)
  if (!line) return []
  const { hookName, status = "warning", content } = line
  return [{ type: "hook", hookId: entry.id, hookName, status, content }]
}

/** Reads a notice's detail, once for an entry that can't change any more. */
export function parseFrozenNoticeDetail<Detail>(
  entry: EntryOf<"notice">,
  schema: z.ZodType<Detail>,
  cache: WeakMap<object, Detail | null>
): Detail | undefined {
  // A notice that can still change is parsed each time, as a kept detail could go stale.
  if (!isFrozenNotice(entry)) return schema.safeParse(entry.detail).data
  const known = cache.get(entry)
  if (known !== undefined) return known ?? undefined
  const detail = schema.safeParse(entry.detail).data
  cache.set(entry, detail ?? null)
  return detail
}

/**
 * Both are looked at, because a frozen entry may still hold a detail that changes.
 */
export const isFrozenNotice = (entry: EntryOf<"notice">): boolean =>
  Object.isFrozen(entry) && Object.isFrozen(entry.detail)
