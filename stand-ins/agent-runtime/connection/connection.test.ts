/*
 * Runs the runtime as a child process and talks to it as the app would. The first test sends what
 * has to be refused, then starts a session to show that the same process still works. The second
 * hands over a credential when asked, and afterwards searches the files of the home for it.
 */
import { readdirSync, readFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import { RuntimeProcess, readState, startSession, work } from "../fixtures/RuntimeProcess.ts"

it("refuses what it can't answer, and goes on", async () => {
  const { home, folder, start } = aHome()
  const early = new RuntimeProcess(home)
  expect(await early.refusalOf("projects/list", {})).toMatchObject({ code: "not_initialized" })
  await early.end()

  const runtime = await start()
  // Five lines: broken JSON, an array, a bare string, an empty one, and an answer whose id belongs
  // to no question.
  runtime.child.stdin.write('{"half": \n[]\n"text"\n\n{"jsonrpc":"2.0","id":"1"}\n')
  expect(await runtime.refusalOf("no/method" as "projects/list", {})).toMatchObject({
    code: "method_not_found"
  })
  const wrong = { idempotencyKey: 1, agentConfig: {} } as never
  expect(await runtime.refusalOf("session/start", wrong)).toMatchObject({
    code: "invalid_params",
    data: { errorCount: 3, issues: [{ path: "idempotencyKey" }, {}, { path: "historyLimit" }] }
  })
  const missing = { sessionId: "../..", historyLimit: 1 }
  expect(await runtime.refusalOf("session/state/read", missing)).toMatchObject({
    code: "not_found"
  })
  await startSession(runtime, folder)
})

it("asks for the account's credential before it works, and writes it nowhere", async () => {
  const { home, folder, start } = aHome()
  const runtime = await start({ account: "nora" })
  const credential = "key-that-nobody-may-see"
  const answers = [
    { status: "unavailable", reason: "transient" },
    { status: "available", credential }
  ]
  // Each question takes one answer from the list, so after two it gives undefined.
  runtime.answerApp = () => answers.shift()
  const sessionId = await startSession(runtime, folder)
  await work(runtime, sessionId, "What is here?")
  // It knows it by now.
  await work(runtime, sessionId, "What is here?")
  // Makes the runtime ask again: the next turn meets "signed_out" and fails, where the one before
  // could use the credential it held.
  await runtime.ask("platformCredentials/invalidate", {})
  runtime.answerApp = () => ({ status: "unavailable", reason: "signed_out" })
  await work(runtime, sessionId, "What is here?")
  const state = await readState(runtime, sessionId)
  expect(state.turns).toMatchObject([
    { status: "completed" },
    { status: "completed" },
    { status: "failed", error: { code: "unauthorized" } }
  ])

  await runtime.end()
  const files = readdirSync(home, { recursive: true, withFileTypes: true }).filter((entry) =>
    entry.isFile()
  )
  expect(files.length).toBeGreaterThan(2)
  // Latin-1 turns each byte into one character, so plain ASCII text is found in binary files too.
  const texts = files.map(({ parentPath, name }) => readFileSync(join(parentPath, name), "latin1"))
  expect(texts.filter((text) => text.includes(credential))).toEqual([])
  expect(runtime.errors).toBe("")
})
