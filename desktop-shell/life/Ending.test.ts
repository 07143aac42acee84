/*
 * Runs an app in a child process for each way of ending, and compares the lines it prints with the
 * expected steps in their order, then its exit code. The cases can run at once, since each has a
 * process and an output of its own.
 */
import { spawn } from "node:child_process"
import { once } from "node:events"
import { join } from "node:path"
import { text } from "node:stream/consumers"
import { expect, it } from "vitest"

const windows = ["window 1", "window 2"]
const end = ["will-quit", "browser", "lock"]

// When window 2 refuses, the second round asks window 2 alone: window 1 has closed in the first. A
// second signal asks nobody again, so its steps go straight on to the end.
it.concurrent.each([
  { way: "quit", steps: ["before-quit", ...windows, ...end] },
  {
    way: "quit",
    refused: "before-quit",
    steps: ["before-quit: no", "before-quit", ...windows, ...end]
  },
  {
    way: "quit",
    refused: "window 2",
    steps: ["before-quit", "window 1", "window 2: no", "before-quit", "window 2", ...end]
  },
  { way: "relaunch", steps: ["before-quit", ...windows, ...end, "started again"] },
  { way: "interrupt", steps: end },
  { way: "signal", steps: ["session-end", ...end] },
  { way: "signals", refused: "session-end", steps: ["session-end: no", ...end] },
  { way: "exit", steps: ["browser", "lock"], code: 3 }
])("$way, refused: $refused", async ({ way, refused = "", steps, code = 0 }) => {
  const script = join(import.meta.dirname, "fixtures/end.ts")
  const app = spawn(process.execPath, [script, way, refused], {
    stdio: ["ignore", "pipe", "inherit"]
  })
  // Both waits begin together, so that an exit is not missed while the output is still being read.
  const [output, [exitCode]] = await Promise.all([text(app.stdout), once(app, "exit")])
  expect(output.trim().split("\n")).toEqual(steps)
  expect(exitCode).toBe(code)
})
