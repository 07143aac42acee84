import type { ChildProcess } from "node:child_process"

/** Resolves once it has ended: by itself when it can, by force after `timeoutMs`. */
export async function stopChildProcess(
  child: ChildProcess,
  { timeoutMs }: { readonly timeoutMs: number }
): Promise<void> {
  if (child.exitCode !== null || child.signalCode !== null || child.pid === undefined) return
  const ended = Promise.withResolvers<void>()
  const timer = setTimeout(() => child.kill("SIGKILL"), timeoutMs)
  child.once("exit", () => ended.resolve())
  if (child.stdin?.writable) child.stdin.end()
  else child.kill("SIGTERM")
  await ended.promise
  clearTimeout(timer)
}
