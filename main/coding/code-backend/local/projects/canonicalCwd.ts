import { realpath } from "node:fs/promises"
import { resolve } from "node:path"
import { waitAtMost } from "../../../../base/waits/index.ts"

/** A drive that is away may never answer. */
const RESOLVE_TIMEOUT_MS = 1000

/** By folder. It stays until the disk has answered, so that a slow one is asked and waited for once. */
const resolving = new Map<string, Promise<string>>()

/** The folder without links on the way, as the runtime stores it. One that is gone keeps its name. */
export function canonicalCwd(folder: string): Promise<string> {
  const name = resolve(folder)
  const known = resolving.get(name)
  if (known) return known
  const real = realpath(name).catch(() => name)
  const answer = waitAtMost(RESOLVE_TIMEOUT_MS, real).then((isInTime) => (isInTime ? real : name))
  resolving.set(name, answer)
  void real.then(() => resolving.delete(name))
  return answer
}
