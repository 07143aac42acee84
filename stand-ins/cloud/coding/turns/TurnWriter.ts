/*
 * Turns a script of what the agent says and does into timed beats that patch the session's state.
 * The methods that write return the writer, so calls chain in the order in which things happen. A
 * tool call is added as not yet done, the clock moves on by `takesMs`, and then patches complete
 * it. `rest` and `pullRequest` aren't patches: the caller reads them after `finish`, which closes
 * the turn unless it has asked the user something, and hands over the beats.
 */
import type { PermissionRequest, UserQuestion } from "#shared/service/code/callbacks.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { FileOperation, ToolWork } from "#shared/service/code/toolWork.ts"
import type { Beat } from "../../answers/Beat.ts"
import { MessageWriter } from "../../answers/MessageWriter.ts"
import type { Rest } from "../sessions/StoredSession.ts"
import type { PullRequest } from "./makeArtifact.ts"

export interface Command {
  readonly prints: string
  readonly takesMs?: number
  readonly fails?: boolean
}

interface ToolUse extends Partial<
  Pick<ChunkOf<"tool_call">, "icon" | "integration" | "plugin" | "publicMetadata">
> {
  readonly id?: string
  readonly input?: Record<string, unknown>
  /** As the bot reads it. */
  readonly gives: string
  readonly takesMs?: number
  readonly fails?: boolean
}

/** Writes down what the agent says and does in a turn, one thing after the other, with the time it takes. */
export class TurnWriter extends MessageWriter<ContentChunk> {
  /** What the session does afterwards. */
  rest: Rest = "idle"
  pullRequest: PullRequest | null = null
  readonly #answer: CodeSessionMessage
  /** The path of the answer in its session's state. */
  readonly #path: string
  /**
   * Index of the next helper in the state's `subagents`. It counts from 0 for each writer.
   */
  #helpers = 0

  /** Writes at the end of the newest message, from that moment on. */
  constructor(messages: readonly CodeSessionMessage[], startedAt: number) {
    // The newest message has to be the answer that is being written, and the list can't be empty.
    // With three messages the path is `/messages/2`.
    const answer = messages.at(-1)!
    const path = `/messages/${messages.length - 1}`
    const chunkCount = answer.contentChunks.length
    super({ path, chunkCount, startedAt, firstAfterMs: 400 })
    this.#answer = answer
    this.#path = path
  }

  /** The session's machine starts first. */
  prepare(ms: number): this {
    return this.wait(ms).patch([{ op: "replace", path: "/status", value: "running" }])
  }

  /** What the agent thinks on its way. */
  think(text: string): this {
    // Taken before `add`, so it carries the new chunk's own index: with 3 chunks there, answer `a`
    // gives `a-3`.
    const contextId = `${this.#answer.id}-${this.chunkCount}`
    const chunk = this.add({
      type: "text",
      text: "",
      _context: { type: "reasoning", contextId, startTime: this.clock }
    })
    this.writeText(`${chunk}/text`, text)
    // The clock is read again after the text is written, so that the end can lie later than the
    // start.
    return this.patch([
      { op: "add", path: `${chunk}/_context/endTime`, value: this.clock },
      { op: "add", path: `${chunk}/_context/isLast`, value: true }
    ])
  }

  /** Markdown. */
  say(markdown: string): this {
    // Text goes on in the chunk that `openText` points to, and a new one is added when there is
    // none.
    this.openText ??= `${this.add({ type: "text", text: "" })}/text`
    this.writeText(this.openText, markdown)
    return this
  }

  run(command: string, { prints, takesMs = 2500, fails = false }: Command): this {
    const work = (result: Extract<ToolWork["toolUIState"], { type: "command" }>["result"]) =>
      this.#work(`$ ${command}`, { type: "command", toolCallId: this.#nextId, command, result })
    // Both states are made before `#use` adds the chunk, so they share one `toolCallId`, which is
    // also the id that chunk gets.
    const running = work({ status: "running" })
    const done = work(
      fails ? { status: "failed", error: prints } : { status: "success", output: prints }
    )
    return this.#use("shell", "bash", running, done, takesMs, !fails)
  }

  /** Any other tool, with its arguments and what it gives. */
  call(
    name: string,
    { id = this.#nextId, input = {}, gives, takesMs = 900, fails = false, ...shown }: ToolUse
  ): this {
    const chunk = this.add({
      type: "tool_call",
      toolType: "raw",
      id,
      name,
      turn: this.#answer.turn,
      isDone: false,
      isInterrupted: false,
      publicArguments: input,
      startTime: this.clock,
      ...shown
    })
    // `wait` runs before the patches are built, so `endTime` is the clock after `takesMs`, while
    // `startTime` was read before it.
    return this.wait(takesMs).patch([
      { op: "add", path: `${chunk}/publicResult`, value: gives },
      { op: "replace", path: `${chunk}/isDone`, value: true },
      { op: "add", path: `${chunk}/success`, value: !fails },
      { op: "add", path: `${chunk}/endTime`, value: this.clock }
    ])
  }

  read(uri: string, linesRead: number): this {
    return this.#useFile("file_read", { type: "read", uri, offset: 0, linesRead })
  }

  create(uri: string, content: string): this {
    return this.#useFile("file_write", { type: "create", uri, content })
  }

  /** Puts lines in the place of others, from a line on. */
  edit(uri: string, line: number, before: string, after: string): this {
    const [oldLines, newLines] = [before.split("\n"), after.split("\n")]
    const block = { oldStartLine: line, oldLines, newStartLine: line, newLines }
    return this.#useFile("file_edit", { type: "replace_preview", uri, blocks: [block] })
  }

  /** A helper with a session of its own. The session has had none before this turn. */
  delegate(helper: {
    readonly agent: string
    readonly task: string
    readonly sessionId: string
    readonly takesMs: number
    readonly found: string
  }): this {
    const { agent, task, sessionId: childSessionId, takesMs, found: outputText } = helper
    const chunk = this.add({
      type: "subagent_task",
      id: this.#nextId,
      agent,
      task,
      agentName: agent,
      childSessionId,
      state: "running",
      startTime: this.clock
    })
    const listed = { id: childSessionId, name: agent, status: "running" }
    this.patch([{ op: "add", path: `/subagents/${this.#helpers}`, value: listed }])
    // The index moves on here, after its last use, so the next helper is listed one further:
    // `/subagents/0`, then `/subagents/1`.
    return this.wait(takesMs).patch([
      { op: "replace", path: `/subagents/${this.#helpers++}/status`, value: "idle" },
      { op: "replace", path: `${chunk}/state`, value: "done" },
      { op: "add", path: `${chunk}/outputText`, value: outputText },
      { op: "add", path: `${chunk}/endTime`, value: this.clock }
    ])
  }

  /** Stops until the user allows it, or doesn't. */
  askPermission(effect: PermissionRequest["effect"], reason: string): this {
    const options = [
      { optionId: "allow_once", kind: "allow_once" as const, label: "Allow once" },
      { optionId: "allow_session", kind: "allow_session" as const, label: "Allow in this session" },
      { optionId: "deny", kind: "deny" as const, label: "Don't allow" }
    ]
    return this.#ask("ask_user_permission", { reason, effect, options }, "approval")
  }

  askQuestions(...questions: readonly UserQuestion[]): this {
    return this.#ask("ask_user_question", { questions }, "question")
  }

  /** It stands there once the turn has ended. */
  open(pullRequest: PullRequest): this {
    this.pullRequest = pullRequest
    return this
  }

  /**
   * It stays in the state until the next answer begins, which drops it.
   */
  suggest(text: string): this {
    const { turnId = "", turn: sequence } = this.#answer
    return this.patch([{ op: "add", path: "/promptSuggestion", value: { text, turnId, sequence } }])
  }

  /** The turn breaks off here. */
  fail(message: string, code: string): this {
    // `finish` reads this to end the session as failed. The error stands on the answer, where
    // `retry` looks for it, and on the session, where the next answer clears it.
    this.rest = "failed"
    return this.patch([
      { op: "add", path: `${this.#path}/turnError`, value: { message, code } },
      { op: "add", path: "/failureCode", value: code },
      { op: "add", path: "/failureReason", value: message }
    ])
  }

  /** The agent has read what it was told meanwhile. */
  hear(): this {
    return this.patch([{ op: "replace", path: "/activeTurn/pendingSteerMessageIds", value: [] }])
  }

  /** All of it, to the end. */
  finish(): readonly Beat[] {
    // A turn that asks something isn't over. Its answer stays open and `activeTurn` stays in
    // place, so that queued messages wait and `respond` can go on in the same message.
    if (this.rest === "question" || this.rest === "approval") return this.beats
    // Grows with the turns and chunks: turn 2 with 5 chunks gives 14,000 + 12,400 + 4,500 = 30,900
    // tokens.
    const used = 14_000 + 6_200 * this.#answer.turn + 900 * this.chunkCount
    this.patch([
      { op: "replace", path: `${this.#path}/status`, value: "complete" },
      { op: "replace", path: "/status", value: this.rest === "failed" ? "failed" : "waiting" },
      { op: "remove", path: "/activeTurn" },
      { op: "add", path: "/contextWindow", value: { usedTokens: used, sizeTokens: 200_000 } }
    ])
    return this.beats
  }

  /** Of the chunk that is added next. */
  get #nextId(): string {
    return `${this.#answer.id}-${this.chunkCount}`
  }

  #useFile(kind: string, operation: FileOperation): this {
    const toolCallId = this.#nextId
    const work = this.#work(`# ${operation.uri}`, {
      type: "file",
      toolCallId,
      operations: [operation]
    })
    // The operation is known in full from the start, so the running and the done state are the
    // same object, and it succeeds after 600 ms.
    return this.#use(kind, kind, work, work, 600, true)
  }

  /**
   * Shared path of commands and file work: shows `running` first, then puts `done` in its place
   * once `takesMs` has passed.
   */
  #use(
    kind: string,
    name: string,
    running: ToolWork,
    done: ToolWork,
    takesMs: number,
    success: boolean
  ): this {
    const chunk = this.add({
      type: "tool_call",
      toolType: "raw",
      id: this.#nextId,
      name,
      turn: this.#answer.turn,
      isDone: false,
      isInterrupted: false,
      publicArguments: { ...running },
      publicMetadata: { harnessEffect: { kind } },
      startTime: this.clock
    })
    return this.wait(takesMs).patch([
      { op: "replace", path: `${chunk}/publicArguments`, value: done },
      { op: "replace", path: `${chunk}/isDone`, value: true },
      { op: "add", path: `${chunk}/success`, value: success },
      { op: "add", path: `${chunk}/endTime`, value: this.clock }
    ])
  }

  #work(content: string, toolUIState: ToolWork["toolUIState"]): ToolWork {
    return { type: "tool", content, toolUIState }
  }

  #ask(
    callbackName: "ask_user_permission" | "ask_user_question",
    input: Readonly<Record<string, unknown>>,
    rest: Rest
  ): this {
    // Tells `finish` to leave the turn open. The status says waiting although `activeTurn`
    // remains, and `respond` looks for the `callbackId` in `pendingCallbackIds`.
    this.rest = rest
    const callbackId = this.#nextId
    const result = { status: "pending" } as const
    this.add({ type: "task_callback", callbackId, callbackName, input: { ...input }, result })
    return this.patch([
      { op: "replace", path: "/status", value: "waiting" },
      { op: "add", path: "/pendingCallbackIds", value: [callbackId] }
    ])
  }
}
