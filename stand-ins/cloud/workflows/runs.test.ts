/*
 * Drives runs with a test clock, from the start through questions to completion or cancellation.
 * `startRun` sets up a chat message with a run on it, and a `Follower` gathers the events and
 * rebuilds the state from them, as a page would. Time moves just where a test calls `clock.pass`,
 * so the steps between two calls happen at one moment.
 */
import { expect, it } from "vitest"
import { apply } from "#shared/helpers/state-patch/index.ts"
import type { WorkflowExecutionState, WorkflowRunEvent } from "#shared/records/workflows/index.ts"
import { aQuestion, Reader, startChats } from "../replies/fixtures/startChats.ts"
import { WorkflowRuns } from "./WorkflowRuns.ts"

const minute = 60_000

/**
 * `openRuns` makes a new object over the same data at each call, so what the tests find again must
 * have been stored and can't come from an object's memory.
 */
async function startRun() {
  const { account, chats, clock, replies } = startChats()
  const reader = new Reader((signal) => replies.send(aQuestion("Weekly numbers"), signal))
  await clock.pass(minute)
  const { chatId, id, version } = reader.answer
  const assistantMessageKey = { chatId, id, version }
  const host = { workflowVersionId: "weekly-numbers-3", assistantMessageKey }
  const openRuns = () => new WorkflowRuns(chats, account.own, clock)
  const input = { week: "2026-04-27", till: "Farm shop" }
  const { executionId } = openRuns().start({ ...host, input }).workflowExecution
  const readMessage = () => chats.open(chatId).message(assistantMessageKey)
  return { clock, host, input, executionId, openRuns, readMessage }
}

/** Reads a run's events as a page does. */
class Follower {
  readonly events: WorkflowRunEvent[] = []
  isDone = false
  readonly #gone = new AbortController()

  constructor(runs: WorkflowRuns, executionId: string, after?: string) {
    void this.#read(runs, { executionId, ...(after && { after }) })
  }

  leave(): void {
    this.#gone.abort()
  }

  /**
   * Needs a follower that began without `after`: its first event holds the whole state, and the
   * later patches go on top of it.
   */
  get state(): WorkflowExecutionState {
    const [first, ...others] = this.events.flatMap(({ data }) => data)
    if (first?.op !== "replace") throw new Error("A run begins with its state")
    return apply(first.value as WorkflowExecutionState, others)
  }

  async #read(...[runs, request]: [WorkflowRuns, Parameters<WorkflowRuns["follow"]>[0]]) {
    for await (const events of runs.follow(request, this.#gone.signal)) this.events.push(...events)
    this.isDone = true
  }
}

it("goes on while nobody listens, and waits for its answer", async () => {
  const { clock, host, executionId, openRuns, readMessage } = await startRun()
  const first = new Follower(openRuns(), executionId)
  await clock.pass(2500)
  first.leave()
  const { id } = first.events.at(-1)!
  // Nobody follows during this minute, yet the run has to reach its question.
  await clock.pass(minute)

  const runs = openRuns()
  const rest = new Follower(runs, executionId, id)
  const whole = new Follower(runs, executionId)
  await clock.pass(0)
  // Beats that are over come folded into one state, not one by one.
  expect(whole.events).toHaveLength(1)
  const told = [...first.events, ...rest.events].flatMap(({ data }) => data)
  // What was read before the break and after it must add up to the whole, with nothing lost and
  // nothing told twice.
  expect(apply({} as WorkflowExecutionState, told)).toEqual(whole.state)
  const taskId = whole.state.steps.at(-1)!
  expect(whole.state.stepsById[taskId]).toMatchObject({ type: "wait_for_input", status: "running" })

  runs.answer({ ...host, executionId, taskId, input: { reason: "Spoilt" } })
  await clock.pass(minute)
  // The answer let the run go on to its next question, which is now the last step.
  const askedId = whole.state.steps.at(-1)!
  runs.answer({ ...host, executionId, taskId: askedId, input: { confirmation: "allow" } })
  await clock.pass(minute)
  expect(whole.isDone && whole.state.data.status).toBe("completed")
  expect(readMessage().contentChunks?.at(-1)).toMatchObject({
    publicResult: { status: "completed" }
  })
})

it("starts once, takes one answer, and stops where it is", async () => {
  const { clock, host, input, executionId, openRuns, readMessage } = await startRun()
  const runs = openRuns()
  // A second start gives back the known run before it looks at the input, so even an empty one is
  // no error here.
  expect(runs.start({ ...host, input: {} }).workflowExecution.executionId).toBe(executionId)
  await clock.pass(minute)
  const follower = new Follower(runs, executionId)
  await clock.pass(0)
  expect(follower.state.input).toEqual(input)
  const answer = {
    ...host,
    executionId,
    taskId: follower.state.steps.at(-1)!,
    input: { reason: "Spoilt" }
  }
  // The repeated answer must pass quietly, while another reason for the same question is refused.
  runs.answer(answer)
  runs.answer(answer)
  expect(() => runs.answer({ ...answer, input: { reason: "Wrong price" } })).toThrow(
    "does not wait"
  )

  // Far enough to be within a step that follows the answer, so the cancellation finds one running.
  await clock.pass(1000)
  runs.cancel({ ...host, skipMessageToolCallUpdateOnCompletion: false })
  await clock.pass(minute)
  expect(follower.isDone).toBe(true)
  const last = follower.state.stepsById[follower.state.steps.at(-1)!]
  expect([follower.state.data.status, last?.status]).toEqual(["canceled", "canceled"])
  expect(readMessage().contentChunks?.at(-1)).toMatchObject({
    publicResult: { status: "canceled" }
  })
})
