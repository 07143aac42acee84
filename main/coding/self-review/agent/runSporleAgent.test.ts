/*
 * Runs the review agent against fake routes that replay a list of session reads. Each fake call
 * that stops or removes something notes its name, so the tests can check the outcome as well as
 * the order of the clearing up. Polling has no pause here, which lets long lists of failed reads
 * pass quickly.
 */
import { expect, it } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { aSession } from "../../code-backend/fixtures/aCodeEndpoint.ts"
import type { CodeProcedures } from "../collecting/CodeProcedures.ts"
import { runSporleAgent } from "./runSporleAgent.ts"

type Read = Partial<CodeSession> | "fails"

/** Coding where the agent's session is read like this, one after the other; the last one stays. */
function run(
  reads: readonly Read[],
  { signal = new AbortController().signal, cleans = true } = {}
) {
  const done: string[] = []
  const cleanupErrors: unknown[] = []
  let read = 0
  const noting = (what: string) => ({
    mutate: async () => {
      // Noted before it may throw, so a failed attempt shows in the list as well.
      done.push(what)
      if (!cleans) throw new Error("Away")
    }
  })
  const codeRoutes = {
    projects: {
      createLocal: { mutate: async () => ({ id: "project" }) },
      delete: noting("project deleted")
    },
    sessions: {
      create: { mutate: async () => aSession() },
      byId: {
        query: async () => {
          // The index stops at the last entry, which is then repeated for as long as the agent
          // polls.
          const next = reads[Math.min(read++, reads.length - 1)]!
          if (next === "fails") throw new Error("Not now")
          return aSession(next)
        }
      },
      interrupt: noting("interrupted"),
      delete: noting("session deleted")
    }
  } as unknown as CodeProcedures
  const outcome = runSporleAgent({
    codeRoutes,
    workspace: "/run",
    prompt: "Review",
    signal,
    pollIntervalMs: 0,
    onCleanupError: (error) => cleanupErrors.push(error)
  })
  return { outcome, done, cleanupErrors }
}

/**
 * The session goes before the project that holds it.
 */
const gone = ["session deleted", "project deleted"]
const failing = (times: number): readonly Read[] => Array.from({ length: times }, () => "fails")

// The last row has ten failed reads, yet finishes: a good read after the first five sets the count
// back to 0, and five in a row are still tolerated. An approval is the one case here that
// interrupts the session first.
it.each<{ reads: readonly Read[]; outcome: string; done?: readonly string[] }>([
  { reads: [{ status: "active" }, { status: "completed" }], outcome: "finished" },
  { reads: [{ status: "blocked", waitKind: "idle" }], outcome: "finished" },
  {
    reads: [{ status: "blocked", waitKind: "approval" }],
    outcome: "asked_question",
    done: ["interrupted", ...gone]
  },
  { reads: [{ status: "blocked" }], outcome: "failed" },
  { reads: [{ status: "failed" }], outcome: "failed" },
  {
    reads: [...failing(5), { status: "active" }, ...failing(5), { status: "completed" }],
    outcome: "finished"
  }
])("is $outcome after $reads", async ({ reads, outcome, done = gone }) => {
  const agent = run(reads)
  expect(await agent.outcome).toBe(outcome)
  expect(agent.done).toEqual(done)
})

// The single failure repeats without end, so the sixth read in a row gives up with its error.
it("gives up on a session that can't be read", async () => {
  const agent = run(failing(1))
  await expect(agent.outcome).rejects.toThrow("Not now")
  expect(agent.done).toEqual(["interrupted", ...gone])
})

it("stops the agent when the run is stopped", async () => {
  const stopping = new AbortController()
  const agent = run([{ status: "active" }], { signal: stopping.signal })
  // Aborted while the project is still being created. Session and project are made nevertheless,
  // and the first wait then throws the reason given here.
  stopping.abort(new Error("Enough"))
  await expect(agent.outcome).rejects.toThrow("Enough")
  expect(agent.done.slice(-2)).toEqual(gone)
})

it("tells the outcome, also when nothing can be cleared up", async () => {
  const agent = run([{ status: "completed" }], { cleans: false })
  expect(await agent.outcome).toBe("finished")
  // One error for the session and one for the project.
  expect(agent.cleanupErrors).toHaveLength(2)
})
