/*
 * Measures the processor time and memory of processes by what each platform offers: files in /proc
 * on Linux, PowerShell on Windows, ps elsewhere. The two programs print id, memory and time in the
 * same order, so readPsLine serves both.
 */
import { execFile } from "node:child_process"
import { readFile } from "node:fs/promises"
import { join } from "node:path"
import { promisify } from "node:util"
import { systemProgram } from "./systemProgram.ts"

export interface ProcessCost {
  /** Since the process began. */
  readonly cpuSeconds: number
  readonly memoryKb: number
}

const run = promisify(execFile)
/** Linux counts processor time in these for programs, whatever its kernel does. */
const TICKS_PER_SECOND = 100

/** By process id. Those that have ended are left out. */
export function measureProcesses(
  pids: readonly number[]
): Promise<ReadonlyMap<number, ProcessCost>> {
  if (process.platform === "linux") return readProc(pids)
  return process.platform === "win32" ? askPowerShell(pids) : askPs(pids)
}

async function readProc(pids: readonly number[]) {
  const costs = pids.map(async (pid) => {
    const read = (name: string) => readFile(`/proc/${pid}/${name}`, "utf8")
    // A process may end before or between the two reads. Either failure gives null, which becomes
    // an empty list that flat() drops.
    const files = await Promise.all([read("stat"), read("status")]).catch(() => null)
    return files ? ([[pid, readCost(...files)]] as const) : []
  })
  return new Map((await Promise.all(costs)).flat())
}

export function readCost(stat: string, status: string): ProcessCost {
  // The name before it stands in brackets and may hold anything.
  const fields = stat.slice(stat.lastIndexOf(")") + 2).split(" ")
  // Counted from the state, which is field 0, fields 11 and 12 are the time in user and in kernel
  // mode. A status without VmRSS counts as 0 kB.
  return {
    cpuSeconds: (Number(fields[11]) + Number(fields[12])) / TICKS_PER_SECOND,
    memoryKb: Number(/^VmRSS:\s*(\d+)/m.exec(status)?.[1] ?? 0)
  }
}

async function askPs(pids: readonly number[]) {
  // The equals signs give empty headings, so ps prints no heading line that would be read as a
  // process.
  const { stdout } = await run("/bin/ps", ["-o", "pid=,rss=,time=", "-p", pids.join(",")])
  return new Map(stdout.trim().split("\n").map(readPsLine))
}

/** Such as "  412  20480   1:02.50". */
export function readPsLine(line: string): readonly [number, ProcessCost] {
  const [pid, memoryKb, time = ""] = line.trim().split(/\s+/)
  // Each further part multiplies the sum by 60: "1:02.50" gives 1, then 62.5. The plain seconds
  // from PowerShell pass through unchanged.
  const cpuSeconds = time.split(":").reduce((seconds, part) => seconds * 60 + Number(part), 0)
  return [Number(pid), { cpuSeconds, memoryKb: Number(memoryKb) }]
}

async function askPowerShell(pids: readonly number[]) {
  const program = systemProgram(join("WindowsPowerShell", "v1.0", "powershell.exe"))
  const script = `Get-Process -Id ${pids.join(",")} -ErrorAction SilentlyContinue | ForEach-Object { "$($_.Id) $($_.WorkingSet64 / 1KB) $($_.CPU)" }`
  const { stdout } = await run(program, ["-NoProfile", "-Command", script], { windowsHide: true })
  return new Map(stdout.trim().split("\r\n").map(readPsLine))
}
