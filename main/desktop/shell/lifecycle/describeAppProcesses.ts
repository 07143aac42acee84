import type { AppProcess } from "#desktop-shell"
import type { ProcessSample } from "#shared/desktop/developer-tools/rpc.ts"

/** For diagnostics: which process does what, and what it costs. */
export function describeAppProcesses(
  processes: readonly AppProcess[],
  /** By process id. The browser does not say which page a process draws. */
  pageNames: ReadonlyMap<number, string> = new Map()
): ProcessSample["processes"] {
  return processes.map(({ pid, type, name, cpuSeconds, memoryKb }) => ({
    pid,
    label: type === "main" ? "Main process" : (pageNames.get(pid) ?? name ?? type),
    cpuSeconds,
    memoryMb: memoryKb / 1024
  }))
}
