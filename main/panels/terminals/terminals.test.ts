/*
 * Runs real shells and programs in terminals and reads what an emulated screen shows. Each test
 * starts a host of its own, opens panes through pages and types into them as a user would. Output
 * comes at its own pace, so a test waits until the screen matches before it goes on. Where a
 * second pane is opened, it joins the terminal that already runs, which shows what survives a
 * change of page.
 */
import { spawnSync } from "node:child_process"
import { existsSync } from "node:fs"
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises"
import { homedir, tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from "vitest"
import { Pane, type PaneOptions } from "./fixtures/Pane.ts"
import { startTerminals } from "./fixtures/startTerminals.ts"

const shell = "/bin/bash"
/**
 * Also false where "which" itself can't be started, since the status is then null.
 */
const has = (program: string): boolean => spawnSync("which", [program]).status === 0

/**
 * Checks every 10 ms and gives up after 30 seconds, which leaves room for slow machines.
 */
const soon = (check: () => void) => vi.waitFor(check, { timeout: 30_000, interval: 10 })
const shows = (pane: Pane, text: RegExp) => soon(() => expect(pane.screen).toMatch(text))

// Where there is no /bin/bash, the whole group is skipped.
describe.skipIf(!existsSync(shell))("a terminal", () => {
  let folder = ""
  let host: Awaited<ReturnType<typeof startTerminals>>
  // Names the page opened last. A test that closes an earlier one must do so before it opens the
  // next.
  let page: ReturnType<typeof host.openPage>

  beforeAll(async () => {
    folder = await mkdtemp(join(tmpdir(), "terminals-"))
    // The shell reads this file because HOME is set to the folder. It fixes the prompt that
    // atPrompt waits for, and turns on bracketed paste, whatever the machine's defaults are.
    await writeFile(join(folder, ".bashrc"), "PS1='> '\nbind 'set enable-bracketed-paste on'\n")
    const lines = Array.from({ length: 500 }, (_, place) => `line ${place + 1}`)
    await writeFile(join(folder, "text"), `${lines.join("\n")}\n`)
  })
  afterAll(() => rm(folder, { recursive: true }))
  beforeEach(async () => {
    // The shell gets only these two variables, so settings of whoever runs the tests don't change
    // the outcome.
    host = await startTerminals({
      cwd: folder,
      environment: { PATH: process.env["PATH"], HOME: folder },
      shell
    })
  })
  afterEach(() => host.close())

  const open = (options?: PaneOptions) => {
    page = host.openPage()
    return Pane.open(page.rpc, options)
  }
  const atPrompt = async (options?: PaneOptions) => {
    const { pane } = await open(options)
    // Without the "m" flag the pattern must match the whole screen: the prompt and nothing else.
    await shows(pane, /^>$/)
    return pane
  }

  it("has colours, job control and its size", async () => {
    const pane = await atPrompt()
    pane.type("printf '\\e[31mred\\e[0m %s\\n' $TERM; sleep 600 & stty size; jobs\r")
    await shows(pane, /24 80\n\[1\]\+ +Running/)
    const { active } = pane.emulator.buffer
    // The typed command holds "red" as well, but its row begins with the prompt, so this finds the
    // printed row. The colour 1 expected below is the palette's red, set by code 31.
    const printed = Array.from({ length: 9 }, (_, row) => active.getLine(row)!).find((line) =>
      line.translateToString(true).startsWith("red xterm-256color")
    )
    expect(printed?.getCell(0)?.getFgColor()).toBe(1)
    // Takes columns before rows, while stty prints rows first: 100 and 30 come back as "30 100".
    await pane.resize(100, 30)
    pane.type("clear; stty size\r")
    await shows(pane, /^30 100\n/)
  })

  it.each([
    {
      program: "vim",
      keys: "vim -u NONE text\r",
      first: /line 23\n/,
      next: "G",
      second: /line 500/
    },
    { program: "less", keys: "less text\r", first: /line 23\n/, next: "G", second: /line 500/ },
    {
      program: "top",
      // One line, which is there at once: a long list comes in pieces.
      keys: "top -d 60 -p 1\r",
      first: /PID USER.*\n +1 .*\d \S+$/,
      next: "h",
      second: /Help for/
    }
  ])("shows $program in another page as before", async ({ program, keys, first, next, second }) => {
    // Passes without a check where the program is not installed.
    if (!has(program)) return
    const pane = await atPrompt()
    pane.type(keys)
    await shows(pane, first)
    // Taken before leaving, to be compared with what the next page shows.
    const { screen } = pane
    pane.leave()
    page.close()
    const { pane: other } = await open()
    expect(other.screen).toBe(screen)
    // A key proves that the new page is connected to the running program and does not just show a
    // picture of it.
    other.type(next)
    await shows(other, second)
  })

  it("draws a screen again whose beginning is no longer kept", async () => {
    // The script switches to the alternate screen and turns bracketed paste on before it prints
    // 3,000,000 characters. Both modes must still hold in the new pane, though the output that set
    // them lies so far back. It prints its size whenever that changes, and sleeps only briefly,
    // because bash runs a trap only after the current command has ended.
    await writeFile(
      join(folder, "flood"),
      `trap 'stty size' WINCH
      printf '\\e[?1049h\\e[?2004h'
      head -c 3000000 /dev/zero | tr '\\0' x
      printf '\\e[2J\\e[Hready\\n'
      while :; do sleep 0.01; done`
    )
    const pane = await atPrompt()
    pane.type("bash flood\r")
    await shows(pane, /^ready$/)
    pane.leave()
    const { pane: other } = await open()
    // A busy machine tells it of both sizes at once.
    await shows(other, /^ready\n(?:\d+ 80\n)?24 80$/)
    expect(other.emulator.buffer.active.type).toBe("alternate")
    expect(other.emulator.modes.bracketedPasteMode).toBe(true)
  })

  it("does not answer old questions again", async () => {
    const pane = await atPrompt()
    // Asks the terminal for the cursor position and prints the length of the answer up to the "R".
    // For row 2, column 1 that is an escape character and "[2;1", so 5; two digits in both places
    // make 7.
    pane.type("printf '\\e[6n'; read -rsd R answer; echo ${#answer}\r")
    await shows(pane, /\n[5-7]\n>$/)
    const { screen } = pane
    pane.leave()
    const { pane: other } = await open()
    // If the new pane answered the old question again, the answer would reach the prompt and spoil
    // this line.
    other.type("# typed\r")
    await shows(other, /> # typed\n>$/)
    expect(other.screen.startsWith(screen)).toBe(true)
  })

  it("takes a paste of 1 MB whole", async () => {
    const pane = await atPrompt()
    // A line has 4 × 23 + 1 = 93 characters, so 11,000 of them make 1,023,000.
    const text = `${"a line of pasted text, ".repeat(4)}\n`.repeat(11_000)
    // Echo is off so that the paste does not come back to the screen, and "ready" says that it may
    // begin.
    pane.type("stty -echo; echo ready; cat > pasted; echo all\r")
    await shows(pane, /^ready$/m)
    // Ctrl+D ends the input of cat only at the start of a line, which the final line break of the
    // text provides.
    pane.type(`${text}\u0004`)
    await shows(pane, /^all$/m)
    expect(await readFile(join(folder, "pasted"), "utf8")).toBe(text)
  })

  it("puts a command at the prompt and does not run it", async () => {
    // Contains the sequence that ends a bracketed paste, and a line break at its end. The sequence
    // must lose its escape character and show as plain text, and the sum must stay unsolved until
    // Enter is pressed.
    const prefill = "echo one\u001B[201~\necho $((1 + 1))\r\n"
    const { pane } = await open({ prefill })
    await shows(pane, /> echo one\[201~\n.*echo \$\(\(1 \+ 1\)\)$/)
    pane.type("\r")
    await shows(pane, /one\[201~\n2\n>$/)
  })

  it.skipIf(!has("dash"))("says when a shell can't take a command that way", async () => {
    const { replay } = await open({ prefill: "echo one", shell: "dash" })
    const rejected = { command: "echo one", reason: "bracketed-paste-unsupported" }
    expect(replay).toMatchObject({ prefillRejected: rejected })
    // The rejection is told once: opening the terminal again no longer brings it.
    expect((await open()).replay).not.toHaveProperty("prefillRejected")
  })

  // Rejects while the file is missing and gives 0 while it is empty; the wait below tries again in
  // both cases.
  const readPid = async () => Number(await readFile(join(folder, "pid"), "utf8"))

  it("ends with all that it has started", async () => {
    const pane = await atPrompt()
    // Ignored signals are inherited, so the inner sleep outlives both HUP and TERM. It must be
    // gone all the same once the terminal has ended.
    pane.type("(trap '' HUP TERM; sleep 600 & echo $! > pid; wait) & sleep 600\r")
    await vi.waitFor(async () => expect(await readPid()).toBeGreaterThan(1), 30_000)
    const pid = await readPid()
    await pane.end()
    // Signal 0 only asks whether the process exists; ESRCH means that it does not.
    await soon(() => expect(() => process.kill(pid, 0)).toThrow("ESRCH"))
    await expect(open()).rejects.toMatchObject({ code: "not_running" })
  })

  it("tells that its shell has ended", async () => {
    const pane = await atPrompt()
    pane.type("exit\r")
    await soon(() => expect(pane.exited).toBe(true))
    expect((await open()).replay.running).toBe(false)
  })

  it.each([
    { shell: "/no/shell", problem: "not-found" },
    { shell: "/etc/passwd", problem: "not-executable" },
    { shell: "bin/bash", problem: "not-absolute" }
  ])("says why it can't run $shell", async ({ shell, problem }) => {
    await expect(open({ shell })).rejects.toMatchObject({ code: "shell_unavailable", problem })
  })
})

it("begins at home when its folder is gone", async () => {
  // Stands outside the group above, so no hook closes this host and the test does so itself.
  const host = await startTerminals({ cwd: "/no/folder" })
  const { replay } = await Pane.open(host.openPage().rpc)
  expect(replay).toMatchObject({ cwd: homedir(), missingFolder: "/no/folder", running: true })
  await host.close()
})
