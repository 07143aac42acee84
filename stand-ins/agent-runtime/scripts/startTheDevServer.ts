import { stripVTControlCharacters } from "node:util"
import type { BackgroundProcess } from "../tools/commands/BackgroundProcess.ts"
import { readProcess, startProcess, stopProcess } from "../tools/commands/processTools.ts"
import { fetchPage } from "../tools/elsewhere/fetchPage.ts"
import { withAgent, type Agent } from "./Agent.ts"
import { readPackage } from "./readPackage.ts"
import type { Script } from "./Script.ts"

const startsWithinMs = 20_000

/** Starts it in the background, where it stays until somebody stops it. */
export const startTheDevServer: Script = {
  words: /\bdev(?:elopment)? server\b/i,
  suggestion: "Stop the dev server",
  run: withAgent(async (agent, turn) => {
    const running = turn.backgroundProcesses
      .list()
      .filter((process) => process.status().status === "running")
    if (/\bstop\b/i.test(turn.prompt.text)) return stopAll(agent, running)

    const { scripts } = await readPackage(turn.cwd)
    const script = ["dev", "start", "serve"].find((name) => Object.hasOwn(scripts, name))
    if (script === undefined) {
      return "The folder's package.json has no script called dev, start or serve."
    }
    const command = `npm run ${script}`
    if (running.some((process) => process.command === command)) {
      return `\`${command}\` is running already.`
    }
    const { value: server, failure } = await agent.use(startProcess, { command })
    if (!server) return `The server is not running. ${failure}`
    const address = await findAddress(agent, server)
    await agent.use(readProcess, { process_id: server.processId })
    if (server.status().status !== "running") {
      return "The server has ended at once. Its output says why."
    }
    if (address === undefined) return "The server is running, but it names no address."
    const page = await agent.use(fetchPage, { url: address })
    return page.failure
      ? `The server is running at ${address}. I have not seen its page: ${page.failure}`
      : `The server is running at ${address} and answers. It stays until you stop it.`
  })
}

async function stopAll(agent: Agent, running: readonly BackgroundProcess[]): Promise<string> {
  for (const { processId } of running) await agent.use(stopProcess, { process_id: processId })
  return running.length === 0 ? "No server is running here." : "The server has stopped."
}

/** Servers say where they are once they are ready. */
async function findAddress(agent: Agent, server: BackgroundProcess): Promise<string | undefined> {
  const deadline = Date.now() + startsWithinMs
  let printed = ""
  let cursor = 0
  while (Date.now() < deadline) {
    const page = await server.readOutput(
      { fromEnd: false, cursor, waitMs: 1_000 },
      agent.turn.signal
    )
    agent.turn.signal.throwIfAborted()
    printed = (printed + Buffer.from(page.outputBase64, "base64").toString()).slice(-100_000)
    cursor = page.nextCursor
    const address = /\bhttps?:\/\/(?:localhost|127\.0\.0\.1|\[::1\]):\d+[^\s"')]*/.exec(
      stripVTControlCharacters(printed)
    )?.[0]
    if (address !== undefined || (page.isFinal && !page.hasMore)) return address
  }
  return undefined
}
