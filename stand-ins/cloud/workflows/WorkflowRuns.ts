/*
 * Keeps runs as a first state plus timed beats, and works out from the clock how far a run has
 * come, so no timer has to drive it. `start` lets the workflow write its beats up to its end or
 * its first question, `answer` adds those that follow, and `cancel` drops those still to come.
 * `follow` hands the beats to a reader as their time arrives. Whatever changes a stored run goes
 * through `#write`, which also wakes the followers of that run.
 */
import { TRPCError } from "@trpc/server"
import { EventEmitter } from "node:events"
import { compileJsonSchema, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { apply, type StatePatch } from "#shared/helpers/state-patch/index.ts"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import {
  runEventsPulseMs,
  type RunEventsRequest,
  type WorkflowExecutionState,
  type WorkflowRunEvent
} from "#shared/records/workflows/index.ts"
import type {
  WorkflowAnswerRequest,
  WorkflowCancelRequest,
  WorkflowHandlers,
  WorkflowMessageKey,
  WorkflowStartRequest
} from "#shared/service/workflow.ts"
import type { Clock } from "../base/Clock.ts"
import type { CloudData } from "../base/CloudData.ts"
import { findOne } from "../base/findOne.ts"
import { makeMessageId } from "../base/messageId.ts"
import type { Chats } from "../chats/Chats.ts"
import { newRun, RunWriter, type RunBeat } from "./RunWriter.ts"
import type { Workflow } from "./Workflow.ts"
import { workflows } from "./workflows.ts"

interface StoredRun {
  readonly workflowVersionId: string
  readonly host: WorkflowMessageKey
  /**
   * Stays as it was at the start; the present state is this with the patches of the done beats
   * applied.
   */
  readonly first: WorkflowExecutionState
  /** What it does and will do until it is done or has to ask. What it has done follows from the clock. */
  readonly beats: readonly RunBeat[]
}

/** One person's runs of workflows. */
export class WorkflowRuns implements WorkflowHandlers {
  readonly #chats: Chats
  readonly #data: CloudData
  readonly #clock: Clock
  /** Whether runs do as soon as they begin all that they can. */
  readonly #isAtOnce: () => boolean
  /** Tells under a run's id that it goes on in another way than it was going to. */
  readonly #changes = new EventEmitter<Record<string, []>>().setMaxListeners(0)

  constructor(chats: Chats, data: CloudData, clock: Clock, isAtOnce = () => false) {
    this.#chats = chats
    this.#data = data
    this.#clock = clock
    this.#isAtOnce = isAtOnce
  }

  get = (id: string) => {
    const { begin: _, goOn: __, ...definition } = findWorkflow(id)
    return definition
  }

  start = ({ workflowVersionId, assistantMessageKey: host, input }: WorkflowStartRequest) =>
    this.#data.atOnce(() => {
      const conversation = this.#chats.open(host.chatId)
      const known = conversation.message(host).workflowExecution
      // Another window was first, or the answer to the first request got lost.
      if (known) return { workflowExecution: known }
      const executionId = makeMessageId(host.chatId)
      const writer = new RunWriter(this.#clock.now(), 0)
      const workflow = findWorkflow(workflowVersionId)
      // Checked before anything is stored, so a refused input leaves neither a run nor a mark on
      // the message.
      expectValid(workflow.inputSchema, input)
      workflow.begin(writer, input)
      const first = newRun(executionId, input)
      this.#write(executionId, { workflowVersionId, host, first, beats: this.#pace(writer.beats) })
      const workflowExecution = { executionId, workflowVersionId }
      conversation.change(host, { workflowExecution })
      return { workflowExecution }
    })

  answer = ({ executionId, taskId, input }: WorkflowAnswerRequest) =>
    this.#data.atOnce(() => {
      const run = this.#read(executionId)
      const { workflowVersionId } = run
      const workflowExecution = { executionId, workflowVersionId }
      const state = this.#stateOf(run)
      const step = state.stepsById[taskId]
      if (step?.type !== "wait_for_input") throw notWaiting()
      // The same answer sent twice is fine and changes nothing. A different one for an answered
      // question ends in a conflict below.
      if (step.status === "success" && isEqual(step.result?.input, input)) {
        return { workflowExecution }
      }
      // A canceled question can't be answered any more.
      if (step.status !== "running") throw notWaiting()
      expectValid(step.result?.input_schema ?? null, input)
      const now = this.#clock.now()
      const path = `/stepsById/${taskId}`
      // Goes behind the beats that are there. They stay in order of time because a workflow writes
      // nothing more once it has asked.
      const answered: RunBeat = {
        at: now,
        patches: [
          { op: "replace", path: `${path}/status`, value: "success" },
          { op: "add", path: `${path}/endedAtTimestamp`, value: now },
          { op: "add", path: `${path}/result/input`, value: input }
        ]
      }
      // Counts on from the steps that exist, so new ids don't collide with old ones.
      const writer = new RunWriter(now, state.steps.length)
      // With questions at `step-3` and `step-5`, an answer to `step-5` is question 1.
      const question = state.steps.filter((id) => state.stepsById[id]?.type === "wait_for_input")
      findWorkflow(workflowVersionId).goOn?.(writer, question.indexOf(taskId), input)
      const beats = [...run.beats, answered, ...this.#pace(writer.beats)]
      this.#write(executionId, { ...run, beats })
      return { workflowExecution }
    })

  cancel = ({
    assistantMessageKey: host,
    skipMessageToolCallUpdateOnCompletion
  }: WorkflowCancelRequest): void =>
    this.#data.atOnce(() => {
      const { workflowExecution } = this.#chats.open(host.chatId).message(host)
      if (!workflowExecution) return
      const { executionId } = workflowExecution
      const run = this.#read(executionId)
      const state = this.#stateOf(run)
      if (state.data.status !== "running") return
      const now = this.#clock.now()
      // Whatever is under way ends now, a question that waits included.
      const stopped = state.steps
        .filter((id) => state.stepsById[id]?.status === "running")
        .flatMap((id): StatePatch<WorkflowExecutionState>[] => [
          { op: "replace", path: `/stepsById/${id}/status`, value: "canceled" },
          { op: "add", path: `/stepsById/${id}/endedAtTimestamp`, value: now }
        ])
      // Beats that lie ahead are dropped, or the run would go on after its cancellation.
      const beats = [
        ...run.beats.filter(({ at }) => at <= now),
        {
          at: now,
          patches: [...stopped, { op: "replace", path: "/data/status", value: "canceled" } as const]
        }
      ]
      this.#write(executionId, { ...run, beats })
      if (!skipMessageToolCallUpdateOnCompletion) this.#tellMessage(host, "canceled")
    })

  /** The run as it is, and what it does from then on. An empty list says that there is nothing new. */
  async *follow(
    { executionId, after }: RunEventsRequest,
    gone: AbortSignal
  ): AsyncGenerator<readonly WorkflowRunEvent[]> {
    let run = this.#read(executionId)
    // An event's id is the number of beats done after it. `after` "4" gives 5, so the beat at
    // index 4 comes next. Without `after` this is NaN, which fails both comparisons below and
    // leads to the whole state.
    let next = Number.parseInt(after ?? "", 10) + 1
    // The first number is that of the run's beginning, before its first beat.
    if (next > 0 && next <= run.beats.length + 1) {
      // The reader is up to date so far, but still gets a first item at once: `answerRunEvents`
      // waits for one before it sends its headers.
      yield []
    } else {
      const done = this.#countDone(run)
      next = done + 1
      // Replaces the whole state and carries the count of done beats as its id, so a reader can
      // come back with that number.
      yield [{ id: String(done), data: [{ op: "replace", path: "/", value: this.#stateOf(run) }] }]
    }
    let changed = new AbortController()
    const change = (): void => changed.abort()
    this.#changes.on(executionId, change)
    try {
      while (!gone.aborted) {
        if (changed.signal.aborted) {
          // An abort signal fires once, so the next change needs a new one. `change` looks up the
          // variable when it is called and so finds the new controller.
          changed = new AbortController()
          run = this.#read(executionId)
        }
        const beat = run.beats[next - 1]
        const now = this.#clock.now()
        if (beat && beat.at <= now) {
          yield [{ id: String(next++), data: beat.patches }]
          continue
        }
        // Looked at after the last beat has been handed over, so the reader has seen the end. A
        // run that waits for an answer has no beat left either, but is still running and keeps its
        // followers.
        if (!beat && this.#isOver(run)) return
        const pulse = now + runEventsPulseMs
        const either = AbortSignal.any([changed.signal, gone])
        // Wakes for the next beat, the pulse, a change or the reader's leaving, whichever is
        // first. A wait that was cut short is no error: the loop looks at everything again.
        await this.#clock.until(Math.min(beat?.at ?? pulse, pulse), either).catch(() => {})
        if (this.#clock.now() >= pulse) yield []
      }
    } finally {
      this.#changes.off(executionId, change)
    }
  }

  /**
   * Does more than ask: the first follower to reach the end of a completed run also writes that
   * into the message. `cancel` tells the message by itself.
   */
  #isOver(run: StoredRun): boolean {
    const { status } = this.#stateOf(run).data
    if (status === "completed") this.#tellMessage(run.host, status)
    return status !== "running"
  }

  /** The call that runs the workflow tells how that ended. */
  #tellMessage({ chatId, ...key }: WorkflowMessageKey, status: string): void {
    const conversation = this.#chats.open(chatId)
    const { contentChunks: chunks } = conversation.message(key)
    const call = chunks?.findLast(
      (chunk): chunk is ChunkOf<"tool_call"> =>
        chunk.type === "tool_call" && chunk.toolType === "workflow"
    )
    // Several followers can reach the end of one run, and the message changes just for the first.
    if (!chunks || !call || isEqual(call.publicResult, { status })) return
    const told = { ...call, publicResult: { status } }
    conversation.change(key, { contentChunks: chunks.with(chunks.indexOf(call), told) })
  }

  #stateOf(run: StoredRun): WorkflowExecutionState {
    return apply(
      run.first,
      run.beats.slice(0, this.#countDone(run)).flatMap(({ patches }) => patches)
    )
  }

  /**
   * At 100, beats at 0, 100 and 300 give 2, since one whose moment is now counts as done. With
   * nothing in the future, the whole list is done.
   */
  #countDone({ beats }: StoredRun): number {
    const now = this.#clock.now()
    const next = beats.findIndex(({ at }) => at > now)
    return next === -1 ? beats.length : next
  }

  /**
   * When runs do everything at once, the beats all move to now and count as done straight away.
   * The timestamps inside their patches stay as they were written.
   */
  #pace(beats: readonly RunBeat[]): readonly RunBeat[] {
    if (!this.#isAtOnce()) return beats
    const at = this.#clock.now()
    return beats.map((beat) => ({ ...beat, at }))
  }

  #read(executionId: string): StoredRun {
    const stored = this.#data.read<string | null>(`workflow-run/${executionId}`, null)
    if (stored === null)
      throw new TRPCError({ code: "NOT_FOUND", message: "There is no such run." })
    return JSON.parse(stored) as StoredRun
  }

  /**
   * Stores first and tells afterwards, because followers read the run again when they hear of it.
   */
  #write(executionId: string, run: StoredRun): void {
    // As text: the transformer would go through each of a thousand steps.
    this.#data.write(`workflow-run/${executionId}`, JSON.stringify(run))
    this.#changes.emit(executionId)
  }
}

const findWorkflow = (id: string): Workflow =>
  findOne(workflows, ({ workflowVersionId }) => workflowVersionId === id)

/**
 * Without a schema any input will do. Otherwise the messages of all issues go into one error.
 */
function expectValid(schema: JsonSchema | null, input: unknown): void {
  const issues = schema ? compileJsonSchema(schema)(input) : []
  if (issues.length > 0) {
    throw new TRPCError({
      code: "BAD_REQUEST",
      message: issues.map(({ message }) => message).join()
    })
  }
}

const notWaiting = (): TRPCError =>
  new TRPCError({ code: "CONFLICT", message: "The run does not wait for this answer." })
