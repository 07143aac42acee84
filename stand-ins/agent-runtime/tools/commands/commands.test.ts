/*
 * Runs real shell commands through the `runCommand` tool, as a `BackgroundProcess` or inside a
 * second runtime, and checks what they return, what is recorded and what is still alive
 * afterwards. Where timing matters, command and test keep step through small files that one writes
 * and the other waits for. Processes print and end in their own time, so the helpers ask again
 * until the expected state is there or 20 seconds are over.
 */
import { spawn } from "node:child_process"
import { existsSync, readFileSync, statSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { stripVTControlCharacters } from "node:util"
import { expect, it, onTestFinished, vi } from "vitest"
import { makeFolder } from "../../fixtures/makeFolder.ts"
import { RecordedTurn } from "../../fixtures/RecordedTurn.ts"
import { SeenFiles } from "../files/SeenFiles.ts"
import { useTool } from "../useTool.ts"
import { BackgroundProcess } from "./BackgroundProcess.ts"
import { PrintedText } from "./PrintedText.ts"
import { runCommand, type CommandInput } from "./runCommand.ts"

const run = (turn: RecordedTurn, input: CommandInput) =>
  useTool(runCommand, input, { turn: turn.host, seenFiles: new SeenFiles(), hooks: [] })

/**
 * Signal 0 delivers nothing and throws for an id that is gone. The file in `/proc` can vanish
 * between the two calls, and that throw too means ended.
 */
const isAlive = (id: number): boolean => {
  try {
    process.kill(id, 0)
    // One that nobody has buried yet still has its id.
    return !/^State:\s+Z/m.test(readFileSync(`/proc/${id}/status`, "utf8"))
  } catch {
    return false
  }
}

const expectEnd = (id: number): Promise<void> =>
  vi.waitFor(() => expect(isAlive(id)).toBe(false), { timeout: 20_000 })

/** What a command has written into a file, once it is there. */
const readSoon = (path: string): Promise<string> =>
  vi.waitFor(
    () => {
      const written = readFileSync(path, "utf8").trim()
      if (!written) throw new Error("Not yet")
      return written
    },
    { timeout: 20_000 }
  )

it.each([
  {
    when: "it succeeds",
    command: "echo out; echo err >&2",
    end: { value: { exitCode: 0, stdout: "out\n", stderr: "err\n" } },
    state: { status: "completed", output: { stdout: "out\n", stderr: "err\n" }, outputText: "" }
  },
  {
    when: "it fails",
    command: "echo half; exit 3",
    end: {
      value: { exitCode: 3, stdout: "half\n", stderr: "" },
      failure: "half\n\nIt ended with exit code 3."
    }
  },
  {
    when: "a character comes in two pieces and another not at all",
    command: String.raw`printf '\303'; sleep 0.2; printf '\274 \360\237'`,
    end: { value: { exitCode: 0, stdout: "ü \uFFFD", stderr: "" } }
  }
])("says what came of a command when $when", async ({ end, state, ...input }) => {
  const turn = new RecordedTurn(makeFolder(), "")
  expect(await run(turn, input)).toMatchObject(end)
  if (state) expect(turn.steps[0]!.state).toEqual(state)
})

it("stops a command that takes too long and won't listen", async () => {
  // Only `setTimeout` is faked: the shell and its `sleep 0.1` go on in real time while the minute
  // passes at once.
  vi.useFakeTimers({ toFake: ["setTimeout"] })
  onTestFinished(() => void vi.useRealTimers())
  const folder = makeFolder()
  const command = "trap '' TERM; echo here; echo > begun; while :; do sleep 0.1; done"
  const running = run(new RecordedTurn(folder, ""), { command, timeoutMs: 60_000 })
  // `begun` is written after the trap is set, so the time limit meets a command that already
  // ignores TERM.
  await vi.waitFor(() => expect(existsSync(join(folder, "begun"))).toBe(true))
  vi.advanceTimersByTime(60_000)
  expect(await running).toMatchObject({
    value: { exitCode: undefined, stdout: "here\n", stderr: "" },
    failure: "here\n\nIt was still running after 60 seconds and was stopped."
  })
})

it("keeps the ends of 20 MB in the transcript and all of it in a file", async () => {
  const turn = new RecordedTurn(makeFolder(), "")
  const { value } = await run(turn, {
    command: String.raw`printf '\033[31mfirst\n'; yes 'grüße 👋' | head -c 20000000; printf '\nlast\033[0m'`
  })
  const [beginning, end] = value!.stdout.split(/\[\d+ characters left out\]/)
  expect(beginning).toMatch(/^\S+first\ngrüße 👋\n/)
  // The colour of the beginning is switched off there.
  expect(beginning!.endsWith("👋\n\u001B[0m\n")).toBe(true)
  expect(end!.startsWith("\ngrüße 👋\n")).toBe(true)
  expect(end!.endsWith("\nlast\u001B[0m")).toBe(true)
  expect(value!.stdout.length).toBeLessThan(100_000)
  const [warning] = turn.steps[0]!.state.display!.warnings!
  const [path] = /\/\S+$/.exec(warning!)!
  // The first colour code (5 bytes) and `first\n` (6) make 11; `\nlast` (5) and the closing code
  // (4) make 9. A chunk lost or written twice would change the sum.
  expect(statSync(path).size).toBe(20_000_000 + 11 + 9)
})

// Each repeat has 13 UTF-16 units, 11 for the code and 2 for the character, and no line break to
// cut at. A plain cut 60,000 units from the end would begin with `23m`, which the stripping leaves
// in place, and the match would fail.
it("cuts a long line neither in a character nor in a colour's code", () => {
  const printed = new PrintedText()
  for (let piece = 0; piece < 100; piece++) printed.write("\u001B[38;5;123m👋".repeat(500))
  const text = stripVTControlCharacters(printed.toString())
  expect(text).toMatch(/^👋+\n\[\d+ characters left out\]\n👋+$/u)
})

it("ends a stopped turn's command with all that it started", async () => {
  const folder = makeFolder()
  const turn = new RecordedTurn(folder, "")
  const running = run(turn, { command: "(trap '' TERM; sleep 600) & echo $! > child; wait" })
  // `$!` is the subshell in the background, not the shell that waits for it, so its end shows that
  // descendants go too.
  const child = Number(await readSoon(join(folder, "child")))
  turn.stop()
  await expect(running).rejects.toThrow("Stopped")
  await expectEnd(child)
  expect(turn.transcript).toEqual(["run_command cancelled"])
})

it("leaves no command behind when the runtime is killed", async () => {
  const folder = makeFolder()
  const module = JSON.stringify(import.meta.resolve("./startCommand.ts"))
  const program = `const { startCommand } = await import(${module})
await startCommand("trap '' TERM HUP; echo $$ > child; while :; do sleep 0.1; done", ${JSON.stringify(folder)})`
  const runtime = spawn(process.execPath, ["--input-type=module", "-e", program], {
    stdio: "ignore"
  })
  const child = Number(await readSoon(join(folder, "child")))
  // SIGKILL leaves the runtime no moment to clean up, so the command's end has to come from
  // outside that process.
  runtime.kill("SIGKILL")
  await expectEnd(child)
})

it("lets a background process go on, and tells its output from any place", async () => {
  const folder = makeFolder()
  const server = await BackgroundProcess.start(
    "echo one; while [ ! -e go ]; do sleep 0.05; done; echo two",
    folder
  )
  onTestFinished(() => server.stop())
  const read = async (cursor: number, maxBytes?: number) => {
    const page = await server.readOutput({ fromEnd: false, cursor, maxBytes, waitMs: 20_000 })
    return { ...page, outputBase64: Buffer.from(page.outputBase64, "base64").toString() }
  }
  expect(await read(0)).toEqual({
    availability: "available",
    processId: server.processId,
    outputBase64: "one\n",
    outputStartCursor: 0,
    nextCursor: 4,
    bytesAvailable: 4,
    hasMore: false,
    truncatedBefore: false,
    isFinal: false
  })
  // Asked for before `go` exists, so this read finds nothing after position 4 and has to wait for
  // `two`.
  const next = read(4)
  writeFileSync(join(folder, "go"), "")
  expect(await next).toMatchObject({ outputBase64: "two\n", outputStartCursor: 4 })
  expect(await server.ended).toEqual({ status: "completed", exitCode: 0 })
  // The whole output is `one\ntwo\n`, so three bytes from position 2 are `e`, the line break and
  // `t`. `isFinal` speaks of the process and not of the page, so both flags can be true.
  expect(await read(2, 3)).toMatchObject({ outputBase64: "e\nt", hasMore: true, isFinal: true })
})

it("keeps the last of a background process's output, and stops it", async () => {
  const server = await BackgroundProcess.start("yes | head -c 5000000; sleep 600", makeFolder())
  const page = await vi.waitFor(async () => {
    const page = await server.readOutput({ fromEnd: false, cursor: 1, waitMs: 20_000 })
    expect(page.bytesAvailable).toBe(5_000_000)
    return page
  }, 20_000)
  expect(page).toMatchObject({
    outputStartCursor: 5_000_000 - 2 * 1024 ** 2,
    truncatedBefore: true
  })
  // The kept part starts at 2,902,848 and a page has 65,536 bytes by default. Both are even, so
  // the page holds whole `y\n` pairs.
  expect(Buffer.from(page.outputBase64, "base64").toString()).toMatch(/^(?:y\n)+$/)
  await server.stop()
  expect(server.status()).toEqual({ status: "stopped" })
})
