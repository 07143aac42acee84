import { spawnSync, type ChildProcess } from "node:child_process"
import { taskkillArguments } from "./taskkillArguments.ts"

const TASKKILL_TIMEOUT_MS = 2000

/** The runtimes that run, in the order of their starts. */
const liveAppServers = new Set<ChildProcess>()

export function registerAppServer(child: ChildProcess): void {
  if (child.pid === undefined) return
  liveAppServers.add(child)
  child.once("exit", () => liveAppServers.delete(child))
}

// The app does not wait for all that its quit has begun.
process.on("exit", () => killAppServerTreesSync())

/**
 * Ends all runtimes at once, for a quit that can't wait. Only Windows needs it: elsewhere a runtime does
 * not outlive its owner. Gives for how many milliseconds it has held the app up.
 */
export function killAppServerTreesSync(
  platform: NodeJS.Platform = process.platform
): number | undefined {
  if (platform !== "win32" || liveAppServers.size === 0) return undefined
  const start = performance.now()
  const pids = [...liveAppServers].flatMap(({ pid }) => pid ?? [])
  const { error } = spawnSync("taskkill.exe", taskkillArguments(pids, true), {
    stdio: "ignore",
    timeout: TASKKILL_TIMEOUT_MS,
    windowsHide: true
  })
  const blockedMs = Math.round(performance.now() - start)
  if (error) for (const child of liveAppServers) child.kill("SIGKILL")
  return blockedMs
}
