/*
 * Decides which entries of a history belong to the agent's answer and which of them give the
 * transcript something to show. The two questions differ: an entry can be the agent's and still
 * show nothing, such as a summary checkpoint without a text. Checkpoints go through one table of
 * kinds, so a kind added there counts in both answers.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { Entry, EntryOf } from "./Entry.ts"
import { isHookLineEntry } from "./notices/hookLines.ts"

type Checkpoint = EntryOf<"checkpoint">

/** How a transcript shows where its history was shortened. A rewind leaves no mark. */
const CHECKPOINT_CHUNKS: Readonly<Record<string, (entry: Checkpoint) => ContentChunk[]>> = {
  // Any status but completed is shown as running, and then no end time is given.
  compaction: ({ id, generationStatus, createdAt, updatedAt }) => [
    {
      type: "compaction",
      id,
      status: generationStatus === "completed" ? "completed" : "running",
      startTime: createdAt,
      ...(generationStatus === "completed" && { endTime: updatedAt })
    }
  ],
  // Without a text there is nothing to show, so the list is empty.
  summary: ({ id, details }) =>
    details?.summary ? [{ type: "summary", id, text: details.summary }] : []
}

export const checkpointChunks = (entry: Checkpoint): ContentChunk[] =>
  isRenderableCheckpointKind(entry.kind) ? CHECKPOINT_CHUNKS[entry.kind]!(entry) : []

/**
 * Looks at own keys only, so a kind such as "toString" isn't found through the prototype.
 */
const isRenderableCheckpointKind = (kind: string): boolean => Object.hasOwn(CHECKPOINT_CHUNKS, kind)

/** Whether the agent has written or done it. */
export function isAssistantOutputEntry(entry: Entry): boolean {
  switch (entry.type) {
    case "message":
      return entry.role === "assistant"
    case "reasoning":
    case "effect":
    case "callback":
      return true
    case "checkpoint":
      return isRenderableCheckpointKind(entry.kind)
    case "agent_result":
      // Other outcomes don't count as output here, though the function below accepts an agent
      // result of any outcome.
      return entry.outcome === "failed" || entry.outcome === "cancelled"
    default:
      return false
  }
}

/** Whether it shows that the agent answers. */
export function entryProducesAssistantChunk(entry: Entry): boolean {
  switch (entry.type) {
    case "message":
      return entry.content.some(({ type }) => type === "text")
    case "effect":
      return !isNonFailedBookkeepingEffect(entry)
    case "checkpoint":
      return checkpointChunks(entry).length > 0
    case "notice":
      // Of the notices, only those that are hook lines count.
      return isHookLineEntry(entry)
    case "reasoning":
    case "callback":
    case "agent_result":
      return true
    default:
      return false
  }
}

/** The agent's own lists, which are shown apart from its work. */
const BOOKKEEPING_KINDS: ReadonlySet<string> = new Set(["todo"])

const isNonFailedBookkeepingEffect = ({ detail, state }: EntryOf<"effect">): boolean =>
  BOOKKEEPING_KINDS.has(detail.kind) && state.status !== "failed"
