/*
 * Turns one history entry into the chunks that it adds to an answer, chosen by the entry's type,
 * and keeps the result per entry object. Kept chunks serve again only while the turn and the
 * approval flag are as before; otherwise they are built anew and take the place of the old ones.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import { callbackChunk } from "../asks/callbackChunk.ts"
import { deepFreeze } from "../replica/deepFreeze.ts"
import { checkpointChunks, isAssistantOutputEntry } from "./assistantOutput.ts"
import type { Entry, EntryOf } from "./Entry.ts"
import { hookLineChunks } from "./notices/hookLines.ts"
import { agentResultChunk } from "./tools/agentResultChunk.ts"
import { appChunks, withAppResult } from "./tools/appChunks.ts"
import { toolChunkFromEffect } from "./tools/toolChunkFromEffect.ts"

interface BuiltChunks {
  readonly turn: number
  readonly awaitsApproval: boolean
  readonly chunks: readonly ContentChunk[]
}
/**
 * Keyed by the object, not by its id: an entry changed in place would go on giving its old chunks,
 * so a change has to come as a new object.
 */
const chunksByEntry = new WeakMap<object, BuiltChunks>()

/** What an entry adds to the agent's answer: the very same records as long as nothing changes. */
export function entryChunks(
  entry: Entry,
  turn: number,
  awaitsApproval: boolean
): readonly ContentChunk[] {
  const known = chunksByEntry.get(entry)
  if (known?.turn === turn && known.awaitsApproval === awaitsApproval) return known.chunks
  // Later calls hand out these same records, so one caller's change to them would reach all
  // others.
  const chunks = deepFreeze(makeChunks(entry, turn, awaitsApproval))
  chunksByEntry.set(entry, { turn, awaitsApproval, chunks })
  return chunks
}

function makeChunks(entry: Entry, turn: number, awaitsApproval: boolean): readonly ContentChunk[] {
  switch (entry.type) {
    case "message":
      return textChunks(entry)
    case "reasoning":
      return reasoningChunks(entry)
    case "effect":
      return [
        withAppResult(toolChunkFromEffect(entry, turn, awaitsApproval), entry),
        ...appChunks(entry)
      ]
    case "callback": {
      const chunk = callbackChunk(entry)
      return chunk ? [chunk] : []
    }
    case "checkpoint":
      return checkpointChunks(entry)
    case "agent_result":
      return isAssistantOutputEntry(entry) ? [agentResultChunk(entry)] : []
    case "notice":
      return hookLineChunks(entry)
    default:
      return []
  }
}

const textChunks = ({ content }: EntryOf<"message" | "reasoning">) =>
  content
    .filter((block) => block.type === "text")
    .map(({ text }) => ({ type: "text" as const, text }))

function reasoningChunks(entry: EntryOf<"reasoning">): ContentChunk[] {
  const { id, createdAt, updatedAt, generationStatus } = entry
  const isDone = generationStatus === "completed"
  // Blocks "a" and "b" become one text with a blank line between them. Without any text block
  // there is no chunk.
  const text = textChunks(entry)
    .map((chunk) => chunk.text)
    .join("\n\n")
  // The end time is given only once the entry is completed; until then isLast is false.
  const _context = {
    type: "reasoning",
    contextId: id,
    startTime: createdAt,
    isLast: isDone,
    ...(isDone && { endTime: updatedAt })
  }
  return text ? [{ type: "text", text, _context }] : []
}
