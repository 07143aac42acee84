/*
 * Starts or stops the folder's dev server, depending on whether the prompt contains the word
 * "stop". Starting is left to startDevServer; its address is then fetched once, to tell a server
 * that answers from one that merely runs. Processes live in the turn's backgroundProcesses, which
 * is where a later prompt finds them again.
 */
import type { BackgroundProcess } from "../tools/commands/BackgroundProcess.ts"
import { stopProcess } from "../tools/commands/processTools.ts"
import { fetchPage } from "../tools/elsewhere/fetchPage.ts"
import { withAgent, type Agent } from "./Agent.ts"
import type { Script } from "./Script.ts"
import { startDevServer } from "./startDevServer.ts"

/** Starts it in the background, where it stays until somebody stops it. */
export const startTheDevServer: Script = {
  words: /\bdev(?:elopment)? server\b/i,
  suggestion: "Stop the dev server",
  run: withAgent(async (agent, turn) => {
    // Has to come first, since "Stop the dev server" matches the script's words just as "Start the
    // dev server" does.
    if (/\bstop\b/i.test(turn.prompt.text)) {
      const servers = turn.backgroundProcesses.list()
      return stopAll(
        agent,
        servers.filter((process) => process.status().status === "running")
      )
    }
    const start = await startDevServer(agent)
    if ("trouble" in start) return start.trouble
    const { address } = start
    // A page that can't be fetched is no failure of the start: the server runs on and the user
    // still gets its address.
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
