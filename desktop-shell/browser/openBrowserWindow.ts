import { spawn } from "node:child_process"
import { connect } from "node:net"
import { join } from "node:path"
import { setTimeout as wait } from "node:timers/promises"
import type { BrowserProcess } from "./BrowserProcess.ts"

const answerLimitMs = 20_000

/**
 * Has the running browser of a profile open a window without tabs and address bar; the protocol can
 * only open windows with both. The browser takes the wish from a second start of itself. Where it
 * listens on a socket we say what that start would say, which saves a quarter of a second.
 */
export async function openBrowserWindow(
  browser: BrowserProcess,
  profile: string,
  url: string,
  withinMs = 60_000
): Promise<void> {
  // Without the second one the window has a bar that warns of the first start's switches.
  const args = [`--user-data-dir=${profile}`, "--test-type", `--app=${url}`]
  if (process.platform === "win32") {
    spawn(browser.executable, args, { stdio: "ignore" }).on("error", () => {})
    return
  }
  const hasEnded = browser.exited.then(() => true)
  // One that is still starting listens a little later, on a busy machine after many seconds.
  const deadline = performance.now() + withinMs
  while (!(await Promise.race([hasEnded, askOverSocket(profile, args)]))) {
    // Somebody has cleaned up the folder of temporary files, where the socket is.
    if (performance.now() > deadline) throw new Error("The browser cannot be asked for a window")
    await wait(10)
  }
}

function askOverSocket(profile: string, args: readonly string[]): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(join(profile, "SingletonSocket"))
    socket.setTimeout(answerLimitMs, () => socket.destroy())
    socket.on("error", () => {})
    socket.on("close", () => resolve(false))
    socket.on("data", (answer: Buffer) => {
      resolve(answer.toString() === "ACK")
      socket.destroy()
    })
    socket.write(["START", process.cwd(), "browser", ...args].join("\0"))
  })
}
