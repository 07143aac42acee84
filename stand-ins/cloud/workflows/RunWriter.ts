/*
 * Builds the script of a run ahead of time: a list of beats, each a set of patches to the run's
 * state with the moment at which they come true. The methods share a running time and a step
 * counter, so the order of calls is the order of the run. Most of them go through `#do`, which
 * begins a step, lets time pass and ends the step; those that ask leave their step running.
 * `newRun` gives the state that the first patches build on.
 */
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import type {
  WorkflowExecutionState,
  WorkflowRunEvent,
  WorkflowRunStatus,
  WorkflowStep,
  WorkflowTodo
} from "#shared/records/workflows/index.ts"

/** What a run does at a moment. */
export interface RunBeat {
  /** Milliseconds since the epoch. */
  readonly at: number
  readonly patches: WorkflowRunEvent["data"]
}

type FileOperation =
  | {
      readonly type: "read"
      readonly uri: string
      readonly offset: number
      readonly linesRead: number
    }
  | { readonly type: "create"; readonly uri: string; readonly content: string }

type StepResult<Type extends WorkflowStep["type"]> = NonNullable<
  Extract<WorkflowStep, { type: Type }>["result"]
>

/** Writes down what a run does, one thing after the other, with the time that it takes. */
export class RunWriter {
  /**
   * In order of time, as long as no wait is negative. `WorkflowRuns` counts what is done up to the
   * first beat in the future, so it needs that order.
   */
  readonly beats: RunBeat[] = []
  #time: number
  #steps: number

  /** Goes on at that moment with a run that has done so many steps. */
  constructor(now: number, steps: number) {
    this.#time = now
    this.#steps = steps
  }

  /**
   * Nothing sleeps here: later beats just get a later moment.
   */
  wait(ms: number): this {
    this.#time += ms
    return this
  }

  /** The whole list, each time that it changes. */
  plan(items: readonly WorkflowTodo[]): this {
    return this.#patch([{ op: "add", path: "/todoList", value: { items } }])
  }

  work(title: string, takesMs: number): this {
    return this.#do("working", takesMs, { title }, { title })
  }

  run(command: string, output: string, takesMs: number): this {
    // Taken before `#begin` raises the counter, so the call has the number of its own step:
    // `call-4` belongs to `step-4`.
    const toolUIState = { type: "command", toolCallId: `call-${this.#steps}`, command }
    const work = (result: object) => ({
      type: "tool",
      toolUIState: { ...toolUIState, result }
    })
    return this.#do(
      "working",
      takesMs,
      work({ status: "running" }),
      work({ status: "success", output })
    )
  }

  use(operation: FileOperation, takesMs: number): this {
    const toolUIState = { type: "file", toolCallId: `call-${this.#steps}`, operations: [operation] }
    const work = { type: "tool", toolUIState }
    return this.#do("working", takesMs, work, work)
  }

  /** Stops before it touches a file. `goOnWithFile` follows the answer. */
  askToUse(operation: FileOperation, reason: string): this {
    const toolCallId = `call-${this.#steps}`
    const toolUIState = { type: "file", toolCallId, operations: [operation] }
    this.#begin("working", { type: "tool", toolUIState })
    return this.ask({
      title: "ToolCallConfirmation",
      description: reason,
      $metadata: { toolCallId },
      type: "object",
      required: ["confirmation"],
      properties: { confirmation: { type: "string", enum: ["allow", "deny"] } }
    })
  }

  /** The last step is the question, and the one before it is what was asked about. */
  goOnWithFile(isAllowed: boolean, takesMs: number): this {
    // With the file step as `step-3` and the question as `step-4`, the writer that goes on starts
    // at 5, and 5 - 2 leads back to `step-3`. Nothing may be written between the answer and this
    // call, or the number would be off.
    const path = `/stepsById/step-${this.#steps - 2}`
    // The wait runs before the patches are put together, so `this.#time` below is already the end
    // of the step. A refusal takes no time.
    return this.wait(isAllowed ? takesMs : 0).#patch([
      { op: "replace", path: `${path}/status`, value: isAllowed ? "success" : "canceled" },
      { op: "add", path: `${path}/endedAtTimestamp`, value: this.#time }
    ])
  }

  /** Hands a part of the work to another workflow. */
  delegate(name: string, titles: readonly string[], eachTakesMs: number): this {
    const began = this.#time
    const toStep = (title: string, index: number, done: number): WorkflowStep => {
      const step = { id: `part-${index}`, type: "working", result: { title } } as const
      const startedAtTimestamp = began + index * eachTakesMs
      return index < done
        ? {
            ...step,
            status: "success",
            startedAtTimestamp,
            endedAtTimestamp: startedAtTimestamp + eachTakesMs
          }
        : { ...step, status: "running", startedAtTimestamp }
    }
    // The other workflow once `done` parts are finished: those, and the one now running. For three
    // titles, `after(1)` has `part-0` as success and `part-1` as running, and `after(3)` has three
    // finished parts.
    const after = (done: number) => {
      const steps = titles.slice(0, done + 1).map((title, index) => toStep(title, index, done))
      return {
        name,
        steps: steps.map(({ id }) => id),
        stepsById: Object.fromEntries(steps.map((step) => [step.id, step]))
      }
    }
    const path = this.#begin("sub_agent", after(0))
    // Stops one short, since the last part finishes together with the whole step. Three titles of
    // 1000 ms give patches at 1000 and 2000, and the end at 3000.
    for (let done = 1; done < titles.length; done++) {
      this.wait(eachTakesMs)
      this.#patch([{ op: "replace", path: `${path}/result`, value: after(done) }])
    }
    return this.wait(eachTakesMs).#end(path, after(titles.length))
  }

  say(markdown: string): this {
    const contentChunks: ContentChunk[] = [{ type: "text", text: markdown }]
    return this.#do("assistant_message", 400, { contentChunks: [] }, { contentChunks })
  }

  /** Stops until somebody has filled in the form. */
  ask(input_schema: JsonSchema): this {
    this.#begin("wait_for_input", { input_schema })
    return this
  }

  finish(status: Exclude<WorkflowRunStatus, "running"> = "completed"): this {
    return this.#patch([{ op: "replace", path: "/data/status", value: status }])
  }

  #do<Type extends WorkflowStep["type"]>(
    type: Type,
    takesMs: number,
    before: StepResult<Type>,
    after: StepResult<Type>
  ): this {
    const path = this.#begin(type, before)
    return this.wait(takesMs).#end(path, after)
  }

  #begin<Type extends WorkflowStep["type"]>(type: Type, result: StepResult<Type>): string {
    // Ids count from 0 in the order of the run, so a step's number is also its place in `steps`.
    const id = `step-${this.#steps++}`
    const path = `/stepsById/${id}`
    const value = { id, type, status: "running", startedAtTimestamp: this.#time, result }
    // Both go into one beat, so that no reader sees a step without its place in the list, or an id
    // without its step.
    this.#patch([
      { op: "add", path, value },
      { op: "add", path: "/steps/-", value: id }
    ])
    return path
  }

  #end(path: string, result: unknown): this {
    return this.#patch([
      { op: "replace", path: `${path}/status`, value: "success" },
      { op: "add", path: `${path}/endedAtTimestamp`, value: this.#time },
      { op: "replace", path: `${path}/result`, value: result }
    ])
  }

  #patch(patches: WorkflowRunEvent["data"]): this {
    this.beats.push({ at: this.#time, patches })
    return this
  }
}

/** What a run is when it has done nothing yet. */
export const newRun = (id: string, input: unknown): WorkflowExecutionState => ({
  id,
  steps: [],
  stepsById: {},
  input,
  data: { status: "running" }
})
