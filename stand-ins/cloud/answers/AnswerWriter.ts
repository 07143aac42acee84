import type { CallToolResult } from "@modelcontextprotocol/client"
import { randomUUID } from "node:crypto"
import { CANVAS_FILES_PATH } from "#shared/records/canvas/canvasFilePaths.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type {
  ChatMessage,
  ChunkOf,
  ContentChunk,
  MessageReference,
  PresentationBuildProgress
} from "#shared/records/chat/index.ts"
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"
import { usualPace, type Beat } from "./Beat.ts"
import { MessageWriter } from "./MessageWriter.ts"

/** One use of a tool, as the answer tells it. */
export interface ToolUse {
  readonly name: string
  /** In the present and in the past: "Reading the log", "Read the log". */
  readonly working: string
  readonly done: string
  readonly takesMs: number
  /** Some tools change what they say of the call once it is done. */
  readonly arguments: (call: { readonly id: string; readonly isDone: boolean }) => ToolArguments
  readonly result?: unknown
  /** What its server says of the result to programs. */
  readonly metadata?: ChunkOf<"tool_call">["publicMetadata"]
  /** Shows the call. */
  readonly app?: Pick<ChunkOf<"mcp_app_resource">, "uri" | "integrationId">
  readonly hasFailed?: boolean
  readonly integration?: ChunkOf<"tool_call">["integration"]
}

type ToolArguments = NonNullable<ChunkOf<"tool_call">["publicArguments"]>

/** A call that waits until somebody allows it. */
export interface AskedCall {
  readonly name: string
  readonly working: string
  readonly integration: { readonly id: string; readonly name: string; readonly displayName: string }
  readonly input: Readonly<Record<string, unknown>>
  /** What follows from it, for who has to decide. */
  readonly reason: string
}

/** A call of a tool that the question has offered. */
export interface AppCall {
  readonly taskName: string
  readonly working: string
  readonly input: Readonly<Record<string, unknown>>
}

/** A call of a tool on the asker's computer. */
export interface ComputerCall {
  readonly name: string
  readonly working: string
  readonly arguments: ToolArguments
}

/** A question to the user. */
export interface AskedQuestion {
  readonly question: string
  readonly context?: string
  readonly options?: readonly string[]
  readonly multiSelect?: boolean
}

export interface WrittenDocument
  extends Pick<CanvasRecord, "type" | "content">, Partial<Pick<CanvasRecord, "folder" | "files">> {
  /** Names it within its chat. Written again, it is the next version. */
  readonly id: string
  readonly title: string
  /** Of code. */
  readonly language?: string
  /** Of a presentation that people see grow, slide by slide. */
  readonly slideCount?: number
}

/** Something that the assistant will do again by itself. */
export interface PlannedTask {
  readonly id: string
  readonly title: string
  /** What it will then be asked. */
  readonly prompt: string
  readonly schedule: TaskSchedule
}

/** So long an answer waits for somebody who goes on with it. */
const longestWaitMs = 15 * 60_000

/** What a document is called until it is written. */
export const nameDraft = (id: string, version: number): string => `draft-${id}-${version}`

/** Writes down what an answer says and does, one thing after the other, with the time that it takes. */
export class AnswerWriter extends MessageWriter<ContentChunk> {
  readonly plannedTasks: PlannedTask[] = []
  #hasFailed = false
  #isWaiting = false
  #isLeftOpen = false
  readonly #answer: ChatMessage
  /** The chat's documents so far. */
  readonly #canvases: CanvasRecord[]

  /** The answer is empty and begins when it was created, or it goes on at that moment. */
  constructor(
    answer: ChatMessage,
    startedAt = answer.createdAt.getTime(),
    canvases: readonly CanvasRecord[] = []
  ) {
    const chunkCount = answer.contentChunks?.length ?? 0
    super({ path: "", chunkCount, startedAt, firstAfterMs: 300 })
    this.#canvases = [...canvases]
    this.#answer = answer
  }

  /** What the model thinks on its way. */
  think(text: string): this {
    const chunk = this.add({
      type: "text",
      text: "",
      _context: {
        type: "reasoning",
        contextId: `thought-${this.chunkCount}`,
        startTime: this.clock
      }
    })
    this.writeText(`${chunk}/text`, text, usualPace)
    return this.patch([
      { op: "add", path: `${chunk}/_context/endTime`, value: this.clock },
      { op: "add", path: `${chunk}/_context/isLast`, value: true }
    ])
  }

  /** Markdown. Long things can come in larger pieces. */
  say(markdown: string, { timesLarger = 1 } = {}): this {
    this.openText ??= `${this.add({ type: "text", text: "" })}/text`
    this.writeText(this.openText, markdown, { ...usualPace, timesLarger })
    return this
  }

  use(tool: ToolUse): this {
    // Apps keep what happened in them by the call.
    const id = `${tool.app ? this.#answer.id : "call"}-${this.chunkCount}`
    const chunk = this.add({
      type: "tool_call",
      id,
      name: tool.name,
      isDone: false,
      isInterrupted: false,
      startTime: this.clock,
      customLocale: {
        working_description: { en: tool.working },
        done_description: { en: tool.done }
      },
      publicArguments: tool.arguments({ id, isDone: false }),
      ...(tool.integration && { integration: tool.integration })
    })
    if (tool.app) this.add({ type: "mcp_app_resource", toolCallId: id, ...tool.app })
    this.wait(tool.takesMs)
    return this.patch([
      { op: "replace", path: `${chunk}/isDone`, value: true },
      { op: "add", path: `${chunk}/success`, value: !tool.hasFailed },
      { op: "add", path: `${chunk}/endTime`, value: this.clock },
      {
        op: "replace",
        path: `${chunk}/publicArguments`,
        value: tool.arguments({ id, isDone: true })
      },
      { op: "add", path: `${chunk}/publicResult`, value: tool.result ?? null },
      ...(tool.metadata
        ? [{ op: "add", path: `${chunk}/publicMetadata`, value: tool.metadata } as const]
        : [])
    ])
  }

  /** Stops before these calls. `carryOut` or `leaveOut` goes on with each. */
  ask(calls: readonly AskedCall[]): this {
    this.#isWaiting = true
    const asked = calls.map((call) => ({ ...call, id: this.#plan(call) }))
    for (const { id, name, integration, input, reason } of asked) {
      this.add({
        type: "task_callback",
        callbackId: `allow-${id}`,
        callbackName: "ask_user_confirmation",
        input: {
          taskCallId: id,
          taskName: name,
          taskInput: input,
          confirmationReason: reason,
          metadata: {
            integrationId: integration.id,
            integrationName: integration.name,
            displayName: integration.displayName,
            functionName: name
          }
        },
        result: { status: "pending" },
        remember: { allowedScopes: ["user"], defaultScope: "user" }
      })
    }
    return this
  }

  /** Gives the id of the call that waits. */
  #plan({ name, working, integration, input }: AskedCall): string {
    const id = `call-${this.chunkCount}`
    this.add({
      type: "tool_call",
      id,
      name,
      isDone: false,
      confirmationStatus: "pending",
      customLocale: { working_description: { en: working } },
      publicArguments: input,
      integration
    })
    return id
  }

  askQuestions(questions: readonly AskedQuestion[]): this {
    this.#isWaiting = true
    this.add({
      type: "task_callback",
      callbackId: `questions-${this.chunkCount}`,
      callbackName: "ask_user_question",
      input: { questions: [...questions] },
      result: { status: "pending" }
    })
    return this
  }

  /** Stops until the user has connected a service, or doesn't want to. */
  askToConnect(input: {
    readonly connectorIds: readonly string[]
    readonly reason: string
    /** For one that has been connected before. */
    readonly mode?: "reconnect"
  }): this {
    this.#isWaiting = true
    this.add({
      type: "task_callback",
      callbackId: `connect-${this.chunkCount}`,
      callbackName: "ask_enable_connector",
      input: { ...input },
      result: { status: "pending" }
    })
    return this
  }

  /** Stops until an app on the asker's side has made the call. `carryOut` or `leaveOut` ends it. */
  callApp({ taskName, working, input }: AppCall): this {
    this.#isWaiting = true
    // Desktops run a call once, whatever answer it belongs to.
    const id = `${this.#answer.id}-${this.#answer.version}-${this.chunkCount}`
    this.add({
      type: "tool_call",
      id,
      name: taskName,
      isDone: false,
      startTime: this.clock,
      customLocale: { working_description: { en: working } },
      publicArguments: input
    })
    this.add({
      type: "task_callback",
      callbackId: id,
      callbackName: "client_tool_call",
      taskName,
      input,
      result: { status: "pending" }
    })
    return this
  }

  /** Leaves the rest to somebody who writes on (`Replies.writeOn`). */
  leaveOpen(): this {
    this.#isWaiting = true
    this.#isLeftOpen = true
    return this
  }

  /** Makes a call on the asker's computer, and leaves the rest to whoever hears of its result. */
  callComputer({ name, working, arguments: publicArguments }: ComputerCall): this {
    this.add({
      type: "tool_call",
      // Approvals and undos find the call by it, on a computer where other chats have theirs.
      id: `${this.#answer.id}-${this.#answer.version}-${this.chunkCount}`.replace(".", "-"),
      name,
      isDone: false,
      startTime: this.clock,
      customLocale: { working_description: { en: working } },
      publicArguments
    })
    return this.leaveOpen()
  }

  /** Stops until the asker has said on that computer whether the call may do what it wants. */
  awaitDesktopApproval(toolCallId: string): this {
    this.#isWaiting = true
    this.add({
      type: "task_callback",
      callbackId: `desktop-${this.chunkCount}`,
      callbackName: "await_desktop_approval",
      input: { toolCallId },
      result: { status: "pending" }
    })
    return this
  }

  /** Makes a call that was asked for. */
  carryOut(callId: string, done: string, takesMs: number, result?: CallToolResult): this {
    this.patch([{ op: "add", path: `${this.#pathOf(callId)}/startTime`, value: this.clock }])
    return this.wait(takesMs).endCall(callId, done, result)
  }

  /** Ends a call that is under way. */
  endCall(
    callId: string,
    done: string,
    result?: CallToolResult,
    publicArguments?: ToolArguments
  ): this {
    const chunk = this.#pathOf(callId)
    if (publicArguments) {
      this.patch([{ op: "replace", path: `${chunk}/publicArguments`, value: publicArguments }])
    }
    if (result) {
      this.patch([{ op: "add", path: `${chunk}/publicResult`, value: result.content }])
    }
    return this.#endCall(chunk, done, !result?.isError)
  }

  /** The call that was under way when the answer went on. */
  get openCall(): string | undefined {
    const call = this.#answer.contentChunks?.findLast(
      (chunk) => chunk.type === "tool_call" && !chunk.isDone
    )
    return call?.type === "tool_call" ? call.id : undefined
  }

  leaveOut(callId: string, done: string): this {
    const chunk = this.#pathOf(callId)
    this.patch([{ op: "add", path: `${chunk}/confirmationStatus`, value: "denied" }])
    return this.#endCall(chunk, done, false)
  }

  /** Makes sources known that the answer can then cite. */
  sources(references: readonly MessageReference[]): this {
    return this.patch([{ op: "replace", path: "/references", value: references }])
  }

  cite(...referenceIds: number[]): this {
    this.add({ type: "reference", referenceIds })
    return this
  }

  /** A document: first a draft that grows, then its record in the draft's place. */
  write(document: WrittenDocument, { timesLarger = 1 } = {}): this {
    const { id, type, title, content, folder = null, files = null, language, slideCount } = document
    const { chatId, turn } = this.#answer
    const canvasId = `${chatId}.${id}`
    const versions = this.#canvases.filter((canvas) => canvas.id === canvasId)
    const version = 1 + Math.max(0, ...versions.map((canvas) => canvas.version))
    const draftId = nameDraft(id, version)
    const draft = this.add({
      type: "draft_canva",
      draftId,
      content: "",
      title,
      canvasType: type,
      ...(language !== undefined && { language })
    })
    if (slideCount !== undefined) {
      this.#build(`${draft}/progress`, `${CANVAS_FILES_PATH}${chatId}/${draftId}/`, slideCount)
    }
    this.writeText(`${draft}/content`, content, { ...usualPace, timesLarger })
    const writtenAt = new Date(this.clock)
    const canvas: CanvasRecord = {
      id: canvasId,
      version,
      status: "active",
      role: "assistant",
      identifier: id,
      type,
      turn,
      content,
      files,
      folder,
      options: language === undefined ? null : { language },
      readonly: false,
      title,
      createdAt: writtenAt,
      contentUpdatedAt: writtenAt,
      chatId,
      parentId: null,
      parentVersion: null,
      messageId: this.#answer.id,
      messageVersion: this.#answer.version,
      order: 1 + Math.max(0, ...versions.map(({ order }) => Math.floor(order))),
      prevVersion: null,
      nextVersion: null,
      versionCount: 1,
      versionIndex: 1
    }
    this.#canvases.push(canvas)
    this.beats.push({ at: this.time, part: { type: "canvas", canvas } })
    const value: ContentChunk = { type: "canva", canvaId: canvas.id, canvaVersion: version }
    return this.patch([{ op: "replace", path: draft, value }])
  }

  /** Each state of the deck lies below `decks`, by its number of slides. */
  #build(path: string, decks: string, slideCount: number): void {
    const numbers = Array.from({ length: slideCount }, (_, index) => index + 1)
    const report = (takesMs: number, progress: Partial<PresentationBuildProgress>): void => {
      const { currentSlide = null, deckVersion = slideCount } = progress
      const value: PresentationBuildProgress = {
        stage: "build",
        isRevising: false,
        slideCount,
        currentSlide,
        deckPath: deckVersion > 0 ? `${decks}${deckVersion}` : "",
        deckVersion,
        reviewedSlides: [],
        warnedSlides: [],
        ...progress
      }
      this.patch([{ op: "add", path, value }])
      this.time += takesMs
    }
    report(800, { stage: "plan", slideCount: null, deckVersion: 0 })
    report(800, { stage: "write", deckVersion: 0 })
    for (const number of numbers) report(1000, { currentSlide: number, deckVersion: number })
    for (const number of numbers) {
      const reviewedSlides = numbers.slice(0, number - 1)
      report(400, { stage: "review", currentSlide: number, reviewedSlides })
    }
    report(400, { stage: "deliver", reviewedSlides: numbers })
  }

  /** What the service says of the message itself. */
  mark(fields: Partial<Pick<ChatMessage, "guardrails" | "moderationCategory">>): this {
    return this.patch(
      Object.entries(fields).map(([field, value]) => ({ op: "add", path: `/${field}`, value }))
    )
  }

  /** Says what it will do again by itself. The service takes it on. */
  planTask(task: Omit<PlannedTask, "id">): this {
    const { title, schedule } = task
    const id = randomUUID()
    this.plannedTasks.push({ ...task, id })
    return this.show({ type: "scheduled_task", title, schedule, taskId: id })
  }

  /** Anything else that an answer can hold. */
  show(chunk: ContentChunk): this {
    this.add(chunk)
    return this
  }

  warn(text: string): this {
    this.beats.push({ at: this.time, part: { type: "disclaimer", text } })
    return this
  }

  /** The answer fails here, half-way. */
  fail(): this {
    this.#hasFailed = true
    return this.patch([{ op: "replace", path: "/generationStatus", value: "error" }])
  }

  /** Whether nothing more follows, neither of the answer nor of the user. */
  get isComplete(): boolean {
    return !this.#hasFailed && !this.#isWaiting
  }

  /** All of it, to the end. */
  finish(): readonly Beat[] {
    if (!this.#hasFailed && !this.#isLeftOpen) {
      this.patch([{ op: "replace", path: "/generationStatus", value: "success" }])
    }
    return this.beats
  }

  /** What follows when nobody has gone on with it. */
  get giveUp(): readonly Beat[] {
    const value = "error"
    return this.#isLeftOpen
      ? [{ at: longestWaitMs, patches: [{ op: "replace", path: "/generationStatus", value }] }]
      : []
  }

  #pathOf(callId: string): string {
    const chunks = this.#answer.contentChunks ?? []
    const index = chunks.findIndex((chunk) => chunk.type === "tool_call" && chunk.id === callId)
    return `/contentChunks/${index}`
  }

  #endCall(chunk: string, done: string, success: boolean): this {
    return this.patch([
      { op: "add", path: `${chunk}/customLocale/done_description`, value: { en: done } },
      { op: "replace", path: `${chunk}/isDone`, value: true },
      { op: "add", path: `${chunk}/success`, value: success },
      { op: "add", path: `${chunk}/endTime`, value: this.clock }
    ])
  }
}
