/** What the system knows of one process of the app. */
export interface ProcessMetric {
  readonly pid: number
  /** "Browser" for the main process, else the kind of helper. */
  readonly type: string
  readonly name?: string
  readonly cpuSeconds?: number
  readonly memoryKb: number
}

export interface ProcessDescription {
  readonly pid: number
  readonly label: string
  readonly cpuSeconds: number
  readonly memoryMb: number
}

/** For diagnostics: which process does what, and what it costs. */
export function describeAppProcesses(
  metrics: readonly ProcessMetric[],
  pageNames: ReadonlyMap<number, string>
): ProcessDescription[] {
  return metrics.map(({ pid, type, name, cpuSeconds = 0, memoryKb }) => ({
    pid,
    label: type === "Browser" ? "Main process" : (pageNames.get(pid) ?? name ?? type),
    cpuSeconds,
    memoryMb: memoryKb / 1024
  }))
}
