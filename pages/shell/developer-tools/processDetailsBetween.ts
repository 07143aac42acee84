import type { ProcessSample } from "#shared/desktop/developer-tools/rpc.ts"

export interface ProcessRow {
  readonly pid: number
  readonly label: string
  /** Of one processor, so that it can exceed 100. Null without an earlier reading to compare with. */
  readonly cpuPercent: number | null
  readonly memoryMb: number
}

/** The largest first. */
export function processDetailsBetween(
  previous: ProcessSample | null,
  current: ProcessSample
): readonly ProcessRow[] {
  const seconds = previous ? (current.at - previous.at) / 1000 : 0
  const earlier = new Map(previous?.processes.map(({ pid, cpuSeconds }) => [pid, cpuSeconds]))
  return current.processes
    .map(({ pid, label, cpuSeconds, memoryMb }) => {
      // Less than before is another process, which has got the same id.
      const used = cpuSeconds - (earlier.get(pid) ?? Infinity)
      return {
        pid,
        label,
        memoryMb,
        cpuPercent: used >= 0 && seconds > 0 ? (used / seconds) * 100 : null
      }
    })
    .toSorted((one, other) => other.memoryMb - one.memoryMb)
}
