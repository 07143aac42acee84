/*
 * Finds the right npm script in package.json, starts it as a background process and reads its
 * output until an address of this machine turns up. The result is either an address or a sentence
 * for the user, never both. What can go wrong in the ordinary way comes back as trouble; an
 * aborted turn throws instead.
 */
import { stripVTControlCharacters } from "node:util"
import type { BackgroundProcess } from "../tools/commands/BackgroundProcess.ts"
import { readProcess, startProcess } from "../tools/commands/processTools.ts"
import type { Agent } from "./Agent.ts"
import { readPackage } from "./readPackage.ts"

const startsWithinMs = 20_000

/** Starts the folder's dev server in the background. Gives its address, or what the user has to know. */
export async function startDevServer(
  agent: Agent
): Promise<{ readonly address: string } | { readonly trouble: string }> {
  const { turn } = agent
  const { scripts } = await readPackage(turn.cwd)
  // The first name that exists wins, so a folder with both dev and start runs dev.
  const script = ["dev", "start", "serve"].find((name) => Object.hasOwn(scripts, name))
  if (script === undefined) {
    return { trouble: "The folder's package.json has no script called dev, start or serve." }
  }
  const command = `npm run ${script}`
  // A process that has ended stays no obstacle: the command must be the same and still running.
  const isRunning = turn.backgroundProcesses
    .list()
    .some((process) => process.status().status === "running" && process.command === command)
  if (isRunning) return { trouble: `\`${command}\` is running already.` }
  const { value: server, failure } = await agent.use(startProcess, { command })
  if (!server) return { trouble: `The server is not running. ${failure}` }
  const address = await findAddress(agent, server)
  // The value isn't needed here. The step puts the server's output where the message about an
  // early end can refer to it.
  await agent.use(readProcess, { process_id: server.processId })
  if (server.status().status !== "running") {
    return { trouble: "The server has ended at once. Its output says why." }
  }
  return address === undefined
    ? { trouble: "The server is running, but it names no address." }
    : { address }
}

/** Servers say where they are once they are ready. */
async function findAddress(agent: Agent, server: BackgroundProcess): Promise<string | undefined> {
  const deadline = Date.now() + startsWithinMs
  let printed = ""
  let cursor = 0
  while (Date.now() < deadline) {
    // Waits a second at most for new output, so the deadline is looked at again even when the
    // server prints nothing.
    const page = await server.readOutput(
      { fromEnd: false, cursor, waitMs: 1_000 },
      agent.turn.signal
    )
    agent.turn.signal.throwIfAborted()
    // Pages are joined before the search, because an address may be split between two of them.
    // Keeping the last 100,000 characters bounds the memory for a talkative server.
    printed = (printed + Buffer.from(page.outputBase64, "base64").toString()).slice(-100_000)
    cursor = page.nextCursor
    const address = /\bhttps?:\/\/(?:localhost|127\.0\.0\.1|\[::1\]):\d+[^\s"')]*/.exec(
      stripVTControlCharacters(printed)
    )?.[0]
    // Once the output is final and read to its end, no address can follow, so there is no point in
    // waiting for the deadline.
    if (address !== undefined || (page.isFinal && !page.hasMore)) return address
  }
  return undefined
}
