/*
 * Lists the processes of the machine with their parents, from ps or else from Linux's /proc. Both
 * ways end in the same parser, which drops every row that is not exactly two fitting numbers.
 */
import { spawnSync } from "node:child_process"
import { readdirSync, readFileSync } from "node:fs"

export interface ProcessEntry {
  readonly pid: number
  readonly parentPid: number
}

const TIME_LIMIT_MS = 1000

/** Throws when nobody can tell. */
export function readProcessTable(): ProcessEntry[] {
  // The equals signs leave the headings out. The call blocks, hence the time limit.
  const { status, stdout, error } = spawnSync("ps", ["-A", "-o", "pid=,ppid="], {
    encoding: "utf8",
    timeout: TIME_LIMIT_MS
  })
  if (status === 0) return parseProcessTable(stdout)
  // Small installations have no such program, or one that knows less.
  if (process.platform === "linux") return readProcFolder()
  // The error is set when ps could not start or took too long; otherwise only its status tells.
  throw error ?? new Error(`ps ended with ${status}`)
}

export function parseProcessTable(text: string): ProcessEntry[] {
  return text.split("\n").flatMap((line) => {
    const [pid, parentPid, ...others] = line.trim().split(/\s+/).map(Number)
    // A blank line gives 0 and no parent, and so falls out. Process 1 is left out as well, so it
    // is never listed as a descendant.
    const isProcess =
      others.length === 0 &&
      Number.isInteger(pid) &&
      Number.isInteger(parentPid) &&
      pid! > 1 &&
      parentPid! >= 0
    return isProcess ? [{ pid: pid!, parentPid: parentPid! }] : []
  })
}

export function readProcFolder(): ProcessEntry[] {
  const lines = readdirSync("/proc")
    .filter((name) => /^\d+$/.test(name))
    .map((pid) => {
      try {
        // "12 (a name (with anything)) S 1 …"
        const stat = readFileSync(`/proc/${pid}/stat`, "utf8")
        // The name may hold spaces and brackets, so fields are counted from the last bracket: "S 1
        // …" gives the state, then the parent.
        const [, parentPid] = stat.slice(stat.lastIndexOf(")") + 2).split(" ")
        return `${pid} ${parentPid}`
      } catch {
        // It has ended meanwhile.
        return ""
      }
    })
  return parseProcessTable(lines.join("\n"))
}
