import { spawn } from "node:child_process"
import { once } from "node:events"
import { setTimeout as wait } from "node:timers/promises"

/** Some openers stay as long as the program that they start: who says nothing by then has opened it. */
const failureLimitMs = 3000

export type Command = readonly [program: string, ...args: string[]]

/** Runs what the system opens things with. Fails when nothing could open it. */
export async function startOpener([program, ...args]: Command): Promise<void> {
  const opener = spawn(program, args, { detached: true, stdio: "ignore", windowsHide: true })
  opener.unref()
  const result = await Promise.race([
    once(opener, "exit"),
    wait(failureLimitMs, [0], { ref: false })
  ])
  if (result[0] !== 0) throw new Error(`${program} ended with code ${result[0]}`)
}
