/*
 * Drives the service with a pretend shell whose output the tests trigger and whose input and pause
 * calls they record. A fresh service with one open terminal is made before each test. Timeouts are
 * faked, so delays pass at once, while `setImmediate` stays real because the service hands on
 * gathered output through it.
 */
import { Effect, Fiber, Stream } from "effect"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { Pty } from "./pty.ts"
import { terminalOutput } from "./terminalOutput.ts"
import { TerminalService } from "./TerminalService.ts"

/** A shell that says what it is told to, and remembers what was typed. */
function aShell() {
  const heard: string[] = []
  const flow: string[] = []
  let tell: ((output: string) => void) | undefined
  const pty = {
    // No process has it: closing a terminal kills all that its shell has started.
    pid: 2 ** 30,
    cols: 80,
    rows: 24,
    write: (data: string) => heard.push(data),
    pause: () => flow.push("pause"),
    resume: () => flow.push("resume"),
    onData(listener: (output: string) => void) {
      tell = listener
      return { dispose() {} }
    },
    onExit: () => ({ dispose() {} })
  } as unknown as Pty
  const print = async (output: string) => {
    tell?.(output)
    // The service flushes gathered pieces in a `setImmediate` queued by `tell`, before this one,
    // so the output has been handled once `print` resolves.
    await new Promise(setImmediate)
  }
  return { pty, heard, flow, print }
}

let shell: ReturnType<typeof aShell>
let service: TerminalService
const instanceId = "one"

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  shell = aShell()
  service = new TerminalService({
    cwd: async () => "/",
    environment: async () => ({ PATH: "/bin" }),
    openPty: async () => shell.pty
  })
  await service.open({ instanceId, cols: 80, rows: 24 })
})
afterEach(() => void vi.useRealTimers())

const replay = () => service.replay(service.running(instanceId))

it("holds what is typed until the emulator has answered", async () => {
  await shell.print("\u001B[6n\u001B[")
  // This completes the request that the first piece cut off after its escape and bracket, so the
  // tracker must carry state from one read to the next.
  await shell.print("5n\u001B[6n")
  const pendingResponseRequests = ["cursor-position", "device-status", "cursor-position"]
  expect(replay()).toMatchObject({ pendingResponseRequests })
  service.write(instanceId, "a", "input")
  service.write(instanceId, "b", "input")
  // Two answers in one write settle both cursor requests, but the device request is still open, so
  // a and b stay held.
  service.write(instanceId, "\u001B[1;1R\u001B[1;1R", "response")
  expect(shell.heard).toEqual(["\u001B[1;1R\u001B[1;1R"])
  service.write(instanceId, "\u001B[0n", "response")
  service.write(instanceId, "\u001B[0n", "response")
  service.write(instanceId, "c", "input")
  expect(shell.heard.slice(1)).toEqual(["\u001B[0n", "a", "b", "\u001B[0n", "c"])
})

it("waits a second for an answer that does not come", async () => {
  await shell.print("\u001B[6n")
  service.write(instanceId, "a", "input")
  vi.advanceTimersByTime(999)
  expect(shell.heard).toEqual([])
  // 999 + 1 reaches the 1000 ms hold: the timer drops the pending request and writes a, so b then
  // passes directly.
  vi.advanceTimersByTime(1)
  service.write(instanceId, "b", "input")
  expect(shell.heard).toEqual(["a", "b"])
})

it("keeps the end of a very long piece, and what it has switched on", async () => {
  await shell.print(`\u001B[?1049h${"x".repeat(2_000_000)}\nthe end`)
  const { chunks, nextSeq } = replay()
  // The long line is cut away, yet the sequence that switched to the other screen stays in front,
  // as the replay would otherwise draw on the wrong one.
  expect(chunks).toEqual([{ data: "\u001B[?1049hthe end", exited: false, seq: 0 }])
  await shell.print(" and more")
  expect(replay().chunks.slice(1)).toEqual([{ data: " and more", exited: false, seq: nextSeq }])
})

it("pauses a shell while too much waits for a pane, and only then", async () => {
  const piece = "x".repeat(300_000)
  await shell.print(piece)
  expect(shell.flow).toEqual(["pause", "resume"])
  const stop = service.onOutput(() => {}, instanceId)
  await shell.print(piece)
  expect(shell.flow.slice(2)).toEqual(["pause"])
  // The first piece was event 0 and the second event 1, so drawing up to 1 leaves nothing waiting.
  service.drawn(instanceId, 1)
  expect(shell.flow.slice(3)).toEqual(["resume"])
  await shell.print(piece)
  // Ending the last listener releases the window, or the shell would stay paused with nobody to
  // draw.
  stop()
  expect(shell.flow.slice(4)).toEqual(["pause", "resume"])
})

it("counts a pane's events from the moment it listens", async () => {
  await shell.print("before")
  const items = await Effect.runPromise(
    Effect.gen(function* () {
      const output = terminalOutput(service, instanceId).pipe(Stream.take(2), Stream.runCollect)
      const listening = yield* Effect.forkChild(output, { startImmediately: true })
      yield* Effect.promise(() => shell.print("after"))
      return yield* Fiber.join(listening)
    })
  )
  // The event keeps the shell's own seq, 1 after `before` took 0, while the pane's sequence starts
  // at 0.
  const event = { data: "after", exited: false, seq: 1 }
  expect(items).toEqual([{ snapshot: null }, { event: { sequence: 0, event } }])
})

it("hands a command back once that did not get to its prompt", async () => {
  const openWith = (instanceId: string, prefill: string) =>
    service.open({ instanceId, cols: 80, rows: 24, prefill, shell: process.execPath })
  await openWith("unseen", "ls")
  await openWith("seen", "ls")
  await openWith("typed into", "ls")
  const heard = vi.fn()
  service.onPrefillRejected(heard, "seen")
  service.write("typed into", "a", "input")
  vi.runAllTimers()
  const prefillRejected = { command: "ls", reason: "timed-out" }
  expect(heard.mock.calls).toEqual([[prefillRejected]])
  expect(service.replay(service.running("unseen"))).toMatchObject({ prefillRejected })
  for (const id of ["unseen", "seen", "typed into"]) {
    // A replay hands over a stored rejection once; the one for `seen` went to its listener and was
    // never stored.
    expect(service.replay(service.running(id))).not.toHaveProperty("prefillRejected")
  }
})

it("keeps the shell of a closed tab for a moment, and starts another one after that", async () => {
  const open = (again = false) => service.open({ instanceId, cols: 80, rows: 24, again })
  Object.assign(shell.pty, { kill: () => {} })
  await shell.print("before")
  await service.closeAfter(instanceId, 1000)
  vi.advanceTimersByTime(999)
  service.keepOpen(instanceId)
  vi.advanceTimersByTime(1000)
  expect((await open()).chunks).toMatchObject([{ data: "before" }])
  await service.closeAfter(instanceId, 1000)
  // The async variant also lets the promises inside `close` settle before the next open.
  await vi.advanceTimersByTimeAsync(1000)
  await expect(open()).rejects.toMatchObject({ code: "not_running" })
  expect(await open(true)).toMatchObject({ chunks: [], running: true })
})
