import { AsyncLocalStorage } from "node:async_hooks"

interface ProtectedReads {
  readonly paths: Set<string>
  readonly approvedPaths: Set<string>
}

const running = new AsyncLocalStorage<ProtectedReads>()

/** Runs the work of one call, and tells which protected files it asked for, by mount paths. */
export async function collectProtectedReads<Result>(run: () => Promise<Result>): Promise<{
  readonly result: Result
  /** Refused until the user approves them. */
  readonly paths: readonly string[]
  /** Read, because the user had approved them. */
  readonly approvedPaths: readonly string[]
}> {
  const reads: ProtectedReads = { paths: new Set(), approvedPaths: new Set() }
  const result = await running.run(reads, run)
  return { result, paths: [...reads.paths], approvedPaths: [...reads.approvedPaths] }
}

export function recordProtectedRead(mountPath: string): void {
  running.getStore()?.paths.add(mountPath)
}

export function recordApprovedRead(mountPath: string): void {
  running.getStore()?.approvedPaths.add(mountPath)
}
