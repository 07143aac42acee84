/*
 * Starts real child processes from the fixture scripts and compares what is heard of them with the
 * expected sequence. Most of it runs through one function that records events until the exit. The
 * last test starts an app as a process of its own, since it has to be killed.
 */
import { spawn } from "node:child_process"
import { once } from "node:events"
import { join } from "node:path"
import { expect, it } from "vitest"
import type { HelperOptions } from "../interface/System.ts"
import { startHelper } from "./startHelper.ts"

const fixture = (name: string) => join(import.meta.dirname, "fixtures", name)

/** All that the app hears of a helper that gets one message, in order. */
async function lifeOf(message: unknown, options: Partial<HelperOptions> = {}) {
  const helper = startHelper(fixture("helper.ts"), { name: "helper", ...options })
  const events: unknown[] = []
  // Listening after the start misses nothing: a child process emits its events in later turns.
  helper.on("spawn", () => events.push("spawn"))
  helper.on("message", (content) => events.push(["message", content]))
  helper.on("error", (error) => events.push(["error", error]))
  helper.post(message)
  const code = await new Promise((resolve) => helper.on("exit", resolve))
  return [...events, ["exit", code]]
}

it("carries messages both ways and tells the exit after the last one", async () => {
  const message = { bytes: new Uint8Array([1, 2]), names: new Map([["a", new Date(0)]]) }
  // The given env replaces the app's own, so ONLY is the one name left, and an argument with a
  // space stays one argument.
  expect(await lifeOf(message, { env: { ONLY: "1" }, args: ["a b"] })).toEqual([
    "spawn",
    ["message", message],
    ["message", { env: ["ONLY"], args: ["a b"] }],
    ["exit", 3]
  ])
})

it.concurrent.each([
  {
    fault: "an exception",
    message: "throw",
    error: { type: "TypeError", location: expect.stringMatching(/helper\.ts:\d+:\d+$/) },
    code: 1
  },
  {
    fault: "a signal",
    message: "crash",
    error: { type: "SIGSEGV", location: null },
    code: 139
  }
])("tells what ended a helper: $fault", async ({ message, error, code }) => {
  // A signal counts as 128 plus its number: SIGSEGV is 11, which makes 139.
  expect(await lifeOf(message)).toEqual(["spawn", ["error", error], ["exit", code]])
})

it("ends its helpers with the app, also when that is killed", async () => {
  const app = spawn(process.execPath, [fixture("app.ts")], { stdio: ["ignore", "pipe", "inherit"] })
  await once(app.stdout, "data")
  // SIGKILL leaves the app no time for its exit handler, so the helper has to notice the lost
  // channel itself.
  app.kill("SIGKILL")
  // The helper writes to the same output, which closes with the last of the two.
  await once(app, "close")
})
