/*
 * Tests how a run follows its event stream: resuming after a break, starting over when a change
 * does not fit, giving up on an unknown run, and showing answers early. Each test scripts the
 * connections in advance and subscribes, which starts the following. The recorded URLs then show
 * where each new connection asked to resume.
 */
import { expect, it, vi } from "vitest"
import type { WorkflowRunEvent } from "#shared/records/workflows/index.ts"
import { aRun, aStep } from "../examples/aRun.ts"
import { WorkflowRun } from "./WorkflowRun.ts"

const waits = aStep("wait_for_input", { status: "running" })
const root = { op: "replace", path: "/", value: aRun([waits]) } as const
const end = { op: "replace", path: "/data/status", value: "completed" } as const

/** Each connection says its lines, and then breaks. */
function connect(...connections: (number | readonly WorkflowRunEvent[])[]) {
  const asked: string[] = []
  const fetch = async (url: unknown): Promise<Response> => {
    // The push returns the new length, so the first request takes connection 0, the second takes
    // connection 1, and so on.
    const said = connections[asked.push(String(url)) - 1]
    // Once the script is used up, the request never settles. That stops the retry loop, which
    // would otherwise spin, as the wait used here has no delay.
    if (said === undefined) return new Promise(() => {})
    if (typeof said === "number") return new Response(null, { status: said })
    const text = said.map((event) => `${JSON.stringify(event)}\n\n`).join("")
    // The text is cut in the middle, so a line may reach the reader in pieces and has to be put
    // together again.
    const half = Math.ceil(text.length / 2)
    return new Response(new Blob([text.slice(0, half), text.slice(half)]).stream())
  }
  return { asked, run: new WorkflowRun("run", { fetch, wait }) }
}

const wait = async (signal: AbortSignal) => signal.throwIfAborted()

it("goes on after the last event that it knows, until the run is over", async () => {
  // The first connection ends after event 3, and the 503 brings nothing new. Both later requests
  // therefore ask for what follows 3.
  const { asked, run } = connect([{ id: "3", data: [root] }], 503, [{ id: "4", data: [end] }])
  run.subscribe(() => {})
  await vi.waitFor(() => expect(run.getState()?.data.status).toBe("completed"))
  const url = "/api/workflow/events?executionId=run"
  expect(asked).toEqual([url, `${url}&after=3`, `${url}&after=3`])
})

it("asks for the whole run again when a change does not fit", async () => {
  // The run has no step with this id, so the change cannot be applied.
  const misfit = { op: "replace", path: "/stepsById/other/status", value: "success" } as const
  const { asked, run } = connect(
    [
      { id: "3", data: [root] },
      { id: "4", data: [misfit] }
    ],
    [{ id: "5", data: [{ ...root, value: aRun([], { status: "failed" }) }] }]
  )
  run.subscribe(() => {})
  await vi.waitFor(() => expect(run.getState()?.data.status).toBe("failed"))
  // The failed change clears the last event id, so the next request carries no mark and gets the
  // whole state.
  expect(asked[1]).not.toContain("after")
})

it("says so when the service knows no such run", async () => {
  const { asked, run } = connect(404)
  run.subscribe(() => {})
  await vi.waitFor(() => expect(run.getIsMissing()).toBe(true))
  // A 404 is not retried, unlike the 503 above.
  expect(asked).toHaveLength(1)
})

it("shows an answer at once, sends it once, and takes it back when it got lost", async () => {
  const { run } = connect([{ id: "3", data: [root] }])
  run.subscribe(() => {})
  const getStatus = () => run.getState()?.stepsById[waits.id]?.status
  await vi.waitFor(() => expect(getStatus()).toBe("running"))
  // The only scripted connection has ended and the next never answers, so from here on the status
  // changes through the answer alone.
  const answer = { taskId: waits.id, schema: {}, input: "yes" }
  const lost = Promise.withResolvers<void>()
  const send = vi.fn(() => lost.promise)
  const sent = Promise.allSettled([run.answer(answer, send), run.answer(answer, send)])
  // Checked before the sending has settled: the answer shows without waiting for the service.
  expect(getStatus()).toBe("success")
  expect(send).toHaveBeenCalledOnce()
  lost.reject(new Error("lost"))
  // Both callers hold the same promise, so both learn of the failure.
  expect((await sent).map(({ status }) => status)).toEqual(["rejected", "rejected"])
  expect(getStatus()).toBe("running")
})
