import { computeBackoffDelay, isRetryableHttpStatus } from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { WorkflowExecutionState, WorkflowRunEvent } from "#shared/records/workflows/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { readRunEvents, RunRefused } from "./readRunEvents.ts"
import { isWorkflowExecutionFinished } from "./runStatus.ts"
import { takeRunEvents } from "./takeRunEvent.ts"
import { buildOptimisticHumanInputState } from "./waitingStep.ts"
import type { WorkflowAnswer } from "./WorkflowRunContext.ts"

interface WorkflowRunServices {
  readonly fetch: typeof fetch
  /** Rejects when the signal aborts first. */
  readonly wait: (signal: AbortSignal, delayMs: number) => Promise<void>
}

interface SentAnswer extends WorkflowAnswer {
  readonly sent: Promise<void>
}

/** One run as this page knows it. It is followed while somebody shows it. */
export class WorkflowRun {
  readonly #executionId: string
  readonly #services: WorkflowRunServices
  readonly #listeners = new Listeners()
  #following: AbortController | null = null
  #lastEventId = ""
  /** As the service tells it. */
  #told: WorkflowExecutionState | null = null
  /** With what the user has answered since. */
  #shown: WorkflowExecutionState | null = null
  /** By the step that asked. */
  readonly #answers = new Map<string, SentAnswer>()
  #isMissing = false
  #isLeft = false

  constructor(executionId: string, services: WorkflowRunServices) {
    this.#executionId = executionId
    this.#services = services
  }

  /** Somebody has shown the run, and nobody does any more. */
  get isLeft(): boolean {
    return this.#isLeft
  }

  subscribe = (listener: () => void): (() => void) => {
    const stop = this.#listeners.subscribe(listener)
    this.#isLeft = false
    if (!this.#following) void this.#follow()
    return () => {
      stop()
      if (this.#listeners.size > 0) return
      this.#isLeft = true
      this.end()
    }
  }

  /** Null until the service has told the whole of it. */
  getState = (): WorkflowExecutionState | null => this.#shown

  /** The service has no such run, or does not tell of it. */
  getIsMissing = (): boolean => this.#isMissing

  /** Shows the answer at once, and takes it back when it could not be sent. Each step has one answer. */
  answer(answer: WorkflowAnswer, send: () => Promise<void>): Promise<void> {
    const known = this.#answers.get(answer.taskId)
    if (known) return known.sent
    const sent = send().catch((error: unknown) => {
      this.#answers.delete(answer.taskId)
      this.#show()
      throw error
    })
    this.#answers.set(answer.taskId, { ...answer, sent })
    this.#show()
    return sent
  }

  /** Nobody follows the run any more. */
  end(): void {
    this.#following?.abort()
    this.#following = null
  }

  async #follow(): Promise<void> {
    const following = new AbortController()
    const { signal } = following
    this.#following = following
    this.#isMissing = false
    let failures = 0
    while (!this.#isOver) {
      try {
        await this.#hear(signal, () => (failures = 0))
        if (signal.aborted || this.#isOver) return
      } catch (error) {
        if (signal.aborted) return
        if (error instanceof RunRefused && !mayTellLater(error.status)) {
          this.#isMissing = true
          this.#listeners.tell()
          return
        }
      }
      failures++
      const delay = computeBackoffDelay(failures, { capMs: 5000, jitter: "equal" })
      await this.#services.wait(signal, delay).catch(() => {})
      if (signal.aborted) return
    }
  }

  /** Takes what one connection tells, for as long as it holds. */
  async #hear(signal: AbortSignal, onHeard: () => void): Promise<void> {
    const request = {
      executionId: this.#executionId,
      ...(this.#lastEventId && { after: this.#lastEventId })
    }
    for await (const events of readRunEvents(request, signal, this.#services.fetch)) {
      // What was on its way when somebody else took over is theirs.
      if (signal.aborted) return
      this.#take(events)
      onHeard()
      // Whatever comes meanwhile is then read and drawn together.
      await this.#services.wait(signal, this.#pauseMs)
    }
  }

  /** Drawing a long run takes longer, so that is done less often: each of its steps costs the same. */
  get #pauseMs(): number {
    return 50 + (this.#told?.steps.length ?? 0) / 10
  }

  get #isOver(): boolean {
    return this.#told !== null && isWorkflowExecutionFinished(this.#told)
  }

  #take(events: readonly WorkflowRunEvent[]): void {
    try {
      this.#lastEventId = events.at(-1)!.id
      this.#told = takeRunEvents(this.#told, events)
    } catch (error) {
      // A change that does not fit: what the page holds is not the run any more.
      this.#lastEventId = ""
      captureException(error)
      throw error
    } finally {
      this.#show()
    }
  }

  #show(): void {
    let shown = this.#told
    for (const { taskId, schema, input } of this.#answers.values()) {
      shown = buildOptimisticHumanInputState(shown, taskId, schema, input) ?? shown
    }
    if (shown === this.#shown) return
    this.#shown = shown
    this.#listeners.tell()
  }
}

/** A session can be renewed, and a service can come back. */
const mayTellLater = (status: number): boolean => status === 401 || isRetryableHttpStatus(status)
