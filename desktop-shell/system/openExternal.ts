import { spawn } from "node:child_process"
import { once } from "node:events"
import { setTimeout as wait } from "node:timers/promises"
import { systemProgram } from "./systemProgram.ts"

/** Some openers stay as long as the program that they start: who says nothing by then has opened it. */
const failureLimitMs = 3000

/** Hands an address to the program that the user has for it. Fails when the system has none. */
export async function openExternal(url: string): Promise<void> {
  const [program, ...args] = commandFor(readAddress(url))
  const opener = spawn(program, args, { detached: true, stdio: "ignore", windowsHide: true })
  opener.unref()
  const result = await Promise.race([
    once(opener, "exit"),
    wait(failureLimitMs, [0], { ref: false })
  ])
  if (result[0] !== 0) throw new Error(`${program} ended with code ${result[0]}`)
}

/** An address of a file would start a program, and so would a Windows path, which reads as one. */
function readAddress(url: string): string {
  const { protocol, href } = new URL(url)
  if (protocol === "file:" || /^\w:$/.test(protocol)) throw new Error("Only links open outside")
  return href
}

/** No shell reads the address anywhere: it may hold what a shell would run. */
function commandFor(address: string): [program: string, ...args: string[]] {
  if (process.platform === "darwin") return ["/usr/bin/open", address]
  if (process.platform !== "win32") return ["xdg-open", address]
  return [systemProgram("rundll32.exe"), "url.dll,FileProtocolHandler", address]
}
