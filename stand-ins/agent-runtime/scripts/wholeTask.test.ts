/*
 * Drives a started runtime through its protocol, from the first prompt to the finished repair. The
 * order matters: the test waits for the approval to be asked for, steers while the turn is held up
 * by it, and then approves. Afterwards it compares three witnesses: the session's history, the
 * commands that ran and git's own diff.
 */
import { execFileSync } from "node:child_process"
import { expect, it } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import { makeRepository } from "../fixtures/makeFolder.ts"
import { aMessage, startSession, textOf, turnEnd } from "../fixtures/RuntimeProcess.ts"

it("does a whole task over the wire, with a steer, and says what git and the tests say", async () => {
  const folder = makeRepository({
    "package.json": '{ "type": "module", "scripts": { "test": "node --test" } }',
    "larger.js": `/** Math.min gives the smaller one. */
export const larger = (a, b) => Math.min(a, b)
`,
    "larger.test.js": `import { larger } from "./larger.js"
if (larger(1, 2) !== 2) throw new Error("1 is not larger")
`
  })
  const runtime = await aHome().start()
  // With "ask" the edit has to wait for an approval, which is the pause the steer needs.
  const agentConfig = { cwd: folder, workspaceRoots: [folder], approvalPolicy: "ask" }
  const sessionId = await startSession(runtime, folder, { agentConfig })
  const { turn } = await runtime.ask("turn/start", {
    sessionId,
    ...aMessage("Fix the failing test")
  })

  const { changes } = await runtime.hear("session/state/updated", (event) =>
    Boolean(event.changes?.activeCallbacks?.length)
  )
  const steer = aMessage("Also run `git status --short`")
  // Names the turn it is meant for, and is sent before the approval so that this turn is still
  // open.
  await runtime.ask("turn/steer", { sessionId, ...steer, expectedTurnId: turn.id })
  const { callbackId } = changes!.activeCallbacks![0]!
  const output = { type: "approval" as const, decision: { type: "approve" as const } }
  await runtime.ask("callback/result", { sessionId, result: { callbackId, output } })
  await turnEnd(runtime, turn.id)

  const { state } = await runtime.ask("session/state/read", { sessionId, historyLimit: 100 })
  const entries = state.history ?? []
  expect(textOf(entries.at(-1)!)).toBe("All tests pass now. I changed one line in larger.js.")
  const commands = entries.flatMap((entry) =>
    entry.type === "effect" && entry.detail.kind === "shell" ? [entry.state] : []
  )
  // The tests fail first, since Math.min(1, 2) gives 1 and not 2. Then comes the steered git
  // command, which already sees the edit, and last the tests again.
  expect(commands).toMatchObject([
    { status: "failed", error: { message: expect.stringContaining("1 is not larger") } },
    { status: "completed", output: { stdout: " M larger.js\n" } },
    { status: "completed" }
  ])
  const diff = execFileSync("git", ["diff", "--unified=0"], { cwd: folder, encoding: "utf8" })
  expect(diff).toMatch(/@@ -2 \+2 @@\n-.*\n\+export const larger = \(a, b\) => Math.max\(a, b\)\n$/)
})
