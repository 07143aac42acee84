/*
 * Has node print 500,000 coloured lines through the command tool, and judges by the exit code
 * whether that worked. The text is cut by bytes, not by characters, so a reader has to join the
 * pieces before it decodes them.
 */
import { runCommand } from "../tools/commands/runCommand.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

/** Lines in colours, in pieces that split characters, and at the very end half of one. */
const program = `
const line = (number) => "\\u001b[3" + (number % 7 + 1) + "m" + String(number).padStart(7) + "\\u001b[0m grüße 👋 δοκιμή\\n"
const bytes = Buffer.from(Array.from({ length: 500000 }, (_, number) => line(number)).join(""))
for (let at = 0; at < bytes.length; at += 65537) require("fs").writeSync(1, bytes.subarray(at, at + 65537))
require("fs").writeSync(1, Buffer.from("👋").subarray(0, 2))
`.trim()

/** 20 MB of output. */
export const printALot: Script = {
  words: /\bprint a lot\b/i,
  run: withAgent(async (agent) => {
    // The program stands between single quotes for the shell, so it must not contain one itself.
    const { value, failure } = await agent.use(runCommand, {
      command: `node -e '${program}'`,
      description: "Print 500,000 lines"
    })
    return value?.exitCode === 0
      ? "That was a lot. The beginning and the end are here, and all of it is in a file."
      : `Nothing much was printed. ${failure}`
  })
}
