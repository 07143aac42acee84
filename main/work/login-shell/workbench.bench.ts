/*
 * Times 50 short programs that get the login shell's environment against the same 50 with the
 * app's own, and allows 1.2 times as long.
 */
import { spawn } from "node:child_process"
import { once } from "node:events"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { type Bench, timed } from "#scripts/measure.ts"
import { LoginShellEnvironment } from "./LoginShell.ts"

const shell = new LoginShellEnvironment({
  cache: {
    path: join(tmpdir(), "kept"),
    seal: async (text) => Buffer.from(text),
    open: async (sealed) => Buffer.from(sealed).toString()
  }
})
// Awaited before the benchmark is exported, so the first answer of the shell is not in the
// measured time.
await shell.read()

const COMMANDS = 50

const runCommands = (readEnvironment: () => Promise<NodeJS.ProcessEnv>) =>
  timed(async () => {
    // One after the other: each program has ended before the environment is read again.
    for (let command = 0; command < COMMANDS; command++) {
      await once(spawn("/bin/true", { env: await readEnvironment() }), "exit")
    }
  })

export default [
  {
    name: `${COMMANDS} commands in the user's environment, against the app's own`,
    measure: () => runCommands(shell.read),
    limit: { times: 1.2, of: () => runCommands(async () => process.env) }
  }
] satisfies Bench[]
