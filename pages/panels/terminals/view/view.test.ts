/*
 * Checks the order in which sizes and input reach the shell, and which action a key press finds.
 * Fakes that answer late or fail take the place of the shell, so neither an emulator nor a page is
 * needed.
 */
import { expect, it } from "vitest"
import { resolveTerminalKeybindingMatch } from "../keys/resolveTerminalKeybindingMatch.ts"
import { readUserKeybindings } from "../keys/TerminalKeybinding.ts"
import { createTerminalResizeQueue } from "./createTerminalResizeQueue.ts"
import { TerminalClient } from "./TerminalClient.ts"

it("tells the shell each new size once and in order, also after one that failed", async () => {
  const sent: string[] = []
  let isBusy = false
  const queue = createTerminalResizeQueue({
    initialSize: { cols: 80, rows: 20 },
    resize: async (cols, rows) => {
      // Fails if a second call starts while the first still waits.
      expect(isBusy).toBe(false)
      isBusy = true
      await Promise.resolve()
      isBusy = false
      sent.push(`${cols}x${rows}`)
      // Thrown after recording, so the failed size is in the list. The queue still counts it as
      // the last one, which is why its repeat is skipped.
      if (cols === 100) throw new Error("no shell")
    }
  })
  // 80x20 is the initial size and 0x10 has no columns, so neither is sent.
  const sizes = [
    [80, 20],
    [0, 10],
    [80, 24],
    [80, 24],
    [100, 30],
    [100, 30],
    [90, 30]
  ] as const
  await Promise.all(sizes.map(([cols, rows]) => queue.enqueue({ cols, rows })))
  expect(sent).toEqual(["80x24", "100x30", "90x30"])
})

it("sends what is typed in its order, however slow the way is", async () => {
  const arrived: unknown[] = []
  const answers: (() => void)[] = []
  const command = (_tag: string, { data, kind }: { data: string; kind: string }) =>
    new Promise((resolve) => {
      arrived.push([data, kind])
      answers.push(() => resolve({ ok: data !== "a", error: "busy" }))
    })
  const client = new TerminalClient({ command } as never, "one", "linux")
  const first = client.write("a", "input")
  // Lets "a" leave first; otherwise "b" would be added to it. "b" and "c" then wait together and
  // go as "bc", while the response between them and "d" keeps "d" apart.
  await new Promise(setImmediate)
  const others = [
    client.write("b", "input"),
    client.write("c", "input"),
    client.write("\u001B[0n", "response"),
    client.write("d", "input")
  ]
  // Attached before "a" is answered, so its rejection has a handler in time.
  const refused = expect(first).rejects.toBe("busy")
  // Each round answers the oldest command, which lets the next one go out.
  while (arrived.length < 4 || answers.length > 0) {
    answers.shift()?.()
    await new Promise(setImmediate)
  }
  await refused
  await Promise.all(others)
  expect(arrived).toEqual([
    ["a", "input"],
    ["bc", "input"],
    ["\u001B[0n", "response"],
    ["d", "input"]
  ])
})

const press = (key: string, held: readonly string[], code = "") => ({
  key,
  code,
  ctrlKey: held.includes("ctrl"),
  altKey: held.includes("alt"),
  shiftKey: held.includes("shift"),
  metaKey: held.includes("meta")
})
const own = (key: string, text: string) => ({
  match: "key",
  key,
  modifiers: ["ctrl"],
  action: { type: "send", text }
})

it.each([
  { key: press("k", ["ctrl"]), action: { type: "send", text: "later" }, matched: true },
  { key: press("-", ["ctrl"]), action: { type: "send", text: "mine" }, matched: true },
  { key: press("C", ["ctrl", "shift"]), action: { type: "copy" }, matched: true },
  {
    // The key of the digit on a French keyboard.
    key: press("à", ["ctrl"], "Digit0"),
    action: { type: "terminal-command", command: "reset-font-size" },
    matched: true
  },
  { key: press("c", ["ctrl"]), action: { type: "pass" }, matched: false }
])("finds what $key.key does", ({ key, action, matched }) => {
  // Two entries share a key to show that the later wins, and the malformed one must not spoil the
  // rest.
  const stored = [own("k", "earlier"), own("k", "later"), { key: 1 }, own("-", "mine")]
  const match = resolveTerminalKeybindingMatch("linux", readUserKeybindings(stored), key)
  expect(match).toEqual({ action, matched })
})
