import { z } from "zod"
import { hashText } from "#shared/helpers/values/hashText.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"

export type TodoDisplayStatus = "pending" | "in_progress" | "completed" | "cancelled" | "blocked"

export interface TodoItem {
  readonly id: string
  readonly content: string
  readonly displayStatus: TodoDisplayStatus
}

/** The agent's plan, as it stood after one call. */
export interface TodoList {
  /** Of the call that wrote it. */
  readonly id: string
  readonly items: readonly TodoItem[]
  /** Nothing on it is left to do. */
  readonly isTerminal: boolean
}

const TodoWriteSchema = z.object({
  todos: z.array(z.object({ id: z.string().optional(), content: z.string(), status: z.string() }))
})
/** Whoever only reads the plan gives nothing. */
const TodoReadSchema = z.strictObject({})

/** Also as other agents write them. */
const displayStatuses: Readonly<Record<string, TodoDisplayStatus>> = {
  in_progress: "in_progress",
  running: "in_progress",
  completed: "completed",
  done: "completed",
  cancelled: "cancelled",
  canceled: "cancelled",
  skipped: "cancelled",
  blocked: "blocked",
  failed: "blocked"
}
const terminalStatuses: ReadonlySet<TodoDisplayStatus> = new Set(["completed", "cancelled"])

const TODO_KIND = "todo"
const TODO_TOOL = /^(?:oska\.)?todo_(?:write|read)$/

export const toCodeTodoLists = (contentChunks: readonly ContentChunk[]): TodoList[] =>
  contentChunks.flatMap((chunk) => getCodeTodoListFromContentChunk(chunk) ?? [])

/** Null while the call still writes, and for every other chunk. */
export function getCodeTodoListFromContentChunk(chunk: ContentChunk): TodoList | null {
  if (chunk.type !== "tool_call" || !chunk.isDone || !isTodoToolCall(chunk, getEffectKind(chunk))) {
    return null
  }
  const written = TodoWriteSchema.safeParse(chunk.publicArguments).data
  if (!written) return null
  const timesSeen = new Map<string, number>()
  const items = written.todos.map(({ id, content, status }) => {
    const earlier = timesSeen.get(content) ?? 0
    if (id === undefined) timesSeen.set(content, earlier + 1)
    return {
      id: id ?? `sdk-todo-${hashText(content).toString(36)}-${earlier}`,
      content,
      displayStatus: Object.hasOwn(displayStatuses, status) ? displayStatuses[status]! : "pending"
    }
  })
  const isTerminal = items.every(({ displayStatus }) => terminalStatuses.has(displayStatus))
  return { id: chunk.id, items, isTerminal }
}

/** A call that the plan above the composer shows, so that no step has to. */
export const isRecognisedTodoToolCall = (
  chunk: ChunkOf<"tool_call">,
  kind: string | undefined
): boolean =>
  isTodoToolCall(chunk, kind) &&
  (chunk.isDone || chunk.isInterrupted === true) &&
  (TodoWriteSchema.safeParse(chunk.publicArguments).success ||
    TodoReadSchema.safeParse(chunk.publicArguments).success)

const isTodoToolCall = ({ name }: ChunkOf<"tool_call">, kind: string | undefined): boolean =>
  kind === TODO_KIND || TODO_TOOL.test(name)

/** What the agent's runtime calls the work behind a call. */
export function getEffectKind({ publicMetadata }: ChunkOf<"tool_call">): string | undefined {
  const effect = publicMetadata?.["harnessEffect"]
  return isRecord(effect) && typeof effect["kind"] === "string" ? effect["kind"] : undefined
}
