import { execFile, spawn } from "node:child_process"
import { promisify } from "node:util"
import { readLines } from "../readLines.ts"

const PACTL_TIMEOUT_MS = 3000
const RECONNECT_DELAY_MS = 500
/** Some machines have no sound server at all. */
const MAX_RECONNECT_DELAY_MS = 16_000
/** Left to itself, it would go on for ever when this process was killed. So it ends with its input. */
const SUBSCRIBE = "pactl subscribe <&- & exec >/dev/null; cat; kill $!"

/** Its answers are read by a program: English, a point in numbers, and names as they are. */
export const env = { ...process.env, LC_ALL: "C.UTF-8" }

const run = promisify(execFile)

/** Asks the sound server, or has it do something. */
export async function pactl(...args: readonly string[]): Promise<string> {
  const maxBuffer = 16 * 1024 * 1024
  const { stdout } = await run("pactl", args, { env, timeout: PACTL_TIMEOUT_MS, maxBuffer })
  return stdout
}

/** Tells of each change, like "Event 'new' on source #3", and with null that the server was started again. */
export function followSoundServer(onChange: (event: string | null) => void): () => void {
  let isStopped = false
  let delayMs = RECONNECT_DELAY_MS
  let child = subscribe()
  function subscribe() {
    const subscription = spawn("sh", ["-c", SUBSCRIBE], {
      env,
      detached: true,
      stdio: ["pipe", "pipe", "ignore"]
    })
    subscription.stdin.on("error", () => {})
    subscription.stdout.on("close", () => subscription.stdin.end())
    const startedAt = Date.now()
    subscription.stdout.setEncoding("utf8").on("data", readLines(onChange))
    subscription.on("error", () => {})
    subscription.on("close", () => {
      if (isStopped) return
      const wasThere = Date.now() - startedAt > RECONNECT_DELAY_MS
      delayMs = wasThere ? RECONNECT_DELAY_MS : Math.min(2 * delayMs, MAX_RECONNECT_DELAY_MS)
      setTimeout(() => {
        if (isStopped) return
        child = subscribe()
        onChange(null)
      }, delayMs)
    })
    return subscription
  }
  return () => {
    isStopped = true
    child.stdin.end()
  }
}
