import { readProcessTable, type ProcessEntry } from "./readProcessTable.ts"

export type DescendantKillFailure =
  | { readonly type: "list"; readonly error: unknown }
  | { readonly type: "kill"; readonly pid: number; readonly error: unknown }

/** Ends all that a process has started, but not itself. Gives what went wrong. */
export function killDescendantProcesses(rootPid: number): DescendantKillFailure[] {
  // All programs of the machine descend from the first process.
  if (rootPid <= 1) throw new RangeError(`Process ${rootPid} is no shell`)
  // There the library ends all that share the terminal.
  if (process.platform === "win32") return []
  let processes: readonly ProcessEntry[]
  try {
    processes = readProcessTable()
  } catch (error) {
    return [{ type: "list", error }]
  }
  return collectDescendantProcessIds(processes, rootPid).flatMap((pid) => {
    try {
      process.kill(pid, "SIGKILL")
    } catch (error) {
      const hasEnded = (error as NodeJS.ErrnoException).code === "ESRCH"
      if (!hasEnded) return [{ type: "kill", pid, error }]
    }
    return []
  })
}

/** Each after its own descendants: whoever starts others again goes last. */
export function collectDescendantProcessIds(
  processes: readonly ProcessEntry[],
  rootPid: number
): number[] {
  const byParent = Map.groupBy(processes, ({ parentPid }) => parentPid)
  const visited = new Set([rootPid])
  const found: number[] = []
  const open = [rootPid]
  while (open.length > 0) {
    for (const { pid } of byParent.get(open.pop()!) ?? []) {
      if (visited.has(pid)) continue
      visited.add(pid)
      found.push(pid)
      open.push(pid)
    }
  }
  return found.toReversed()
}
