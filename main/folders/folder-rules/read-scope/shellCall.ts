import { AsyncLocalStorage } from "node:async_hooks"
import { posix } from "node:path"
import type { ExclusionCause } from "../excluded-paths/Exclusion.ts"

/** More than anybody reads. */
export const MAX_RECORDED_READ_SCOPE_REFUSALS = 100
export const OUTSIDE_READ_SCOPE_REASON = "it is outside the folders that the user lets Oska read"

/** What a command of the shell was kept from. */
export interface ReadScopeRefusal {
  /** Under "/local-mount". */
  readonly path: string
  /** The command that was running. */
  readonly command: string
  /** A listing of it was refused, at least once. */
  readonly isListing: boolean
  /** The spellings by which the command may have named it. */
  readonly askedAs: ReadonlySet<string>
  readonly reason: string
  readonly exclusionCause?: ExclusionCause
}

/** A call of the shell, as far as its reads are concerned. It goes along through everything that it awaits. */
export interface ShellCall {
  readonly refusals: Map<string, ReadScopeRefusal>
  readonly command: string
  /** The working folder, as the assistant names it. */
  readonly cwd: string
}

const running = new AsyncLocalStorage<ShellCall>()

export function runShellCall<Result>(call: ShellCall, run: () => Result): Result {
  return running.run(call, run)
}

/** For one command of the running call. */
export function runAsCommand<Result>(
  command: { readonly command: string; readonly cwd: string },
  run: () => Result
): Result {
  const call = running.getStore()
  return call === undefined ? run() : running.run({ ...call, ...command }, run)
}

export function listReadScopeRefusals(): readonly ReadScopeRefusal[] {
  return [...(running.getStore()?.refusals.values() ?? [])]
}

/** Does nothing outside a call of the shell: other tools say it in their answer. */
export function recordReadScopeRefusal({
  path,
  isListing,
  reason = OUTSIDE_READ_SCOPE_REASON,
  exclusionCause
}: {
  readonly path: string
  readonly isListing: boolean
  readonly reason?: string
  readonly exclusionCause?: ExclusionCause
}): void {
  const call = running.getStore()
  if (call === undefined) return
  const { refusals, command, cwd } = call
  const known = refusals.get(path)
  if (known === undefined && refusals.size >= MAX_RECORDED_READ_SCOPE_REFUSALS) return
  refusals.set(path, {
    ...(known ?? { path, command, reason, ...(exclusionCause && { exclusionCause }) }),
    isListing: isListing || known?.isListing === true,
    askedAs: addNamesFromFolder(known?.askedAs ?? new Set(), path, cwd)
  })
}

function addNamesFromFolder(
  names: ReadonlySet<string>,
  path: string,
  cwd: string
): ReadonlySet<string> {
  const fromFolder = posix.relative(cwd, path) || "."
  return new Set([...names, path, fromFolder])
}
