/*
 * Measures terminals under load, in a page connected to an app, with calls that run inside the
 * page. The text to print is written when the module loads, before any measurement. Two of the
 * limits are fixed numbers; the other two are multiples of a simpler task measured on the same
 * machine.
 */
import { spawn } from "@lydell/node-pty"
import { writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Bench } from "#scripts/measure.ts"
import { openPageApp } from "../../base/rpc/fixtures/openPageApp.ts"

const page = await openPageApp({
  app: "main/panels/terminals/fixtures/terminalApp.ts",
  page: "main/panels/terminals/fixtures/terminalPage.ts"
})
/**
 * The type is only asserted: the called function must give a number.
 */
const inPage = (call: string) =>
  page.evaluate(`script.${call}`, { timeoutMs: 60_000 }) as Promise<number>

const text = join(tmpdir(), "text")
const line = "a line of a build, with a \u001B[32mcolour\u001B[0m in it\n"
// A line has 48 characters and repeat drops the fraction, so the file holds 1,092,266 lines, 32
// bytes short of 50 MB.
writeFileSync(text, line.repeat((50 * 1024 * 1024) / line.length))

/** Milliseconds of the processor, in this process. */
async function processorTime(work: () => Promise<unknown>): Promise<number> {
  const before = process.cpuUsage()
  await work()
  // Given the earlier reading, cpuUsage returns the difference, in microseconds. Child processes
  // such as cat are not part of it.
  const { user, system } = process.cpuUsage(before)
  return (user + system) / 1000
}

const printBare = () =>
  new Promise((resolve) => {
    const pty = spawn("/bin/cat", [text], { cols: 120, rows: 40 })
    // Output is received and dropped, so the comparison covers little more than its transport.
    pty.onData(() => {})
    pty.onExit(resolve)
  })

export default [
  {
    name: "50 MB printed into an open terminal, against a bare pseudo-terminal: time of this process",
    measure: () => processorTime(() => inPage(`run("cat ${text}")`)),
    limit: { times: 3, of: () => processorTime(printBare) },
    runs: 3
  },
  {
    name: "What waits for a pane that draws nothing while a program prints without end",
    measure: () => inPage("measureWaiting()"),
    unit: "characters",
    limit: 512 * 1024,
    runs: 3
  },
  {
    name: "Ctrl+C while a program prints without end",
    measure: () => inPage("measureInterrupt()"),
    limit: 100
  },
  {
    name: "A key until it stands on the screen, against a command",
    measure: () => inPage("measureKey()"),
    limit: { times: 2, of: () => inPage("measureCommand()") }
  }
] satisfies Bench[]
