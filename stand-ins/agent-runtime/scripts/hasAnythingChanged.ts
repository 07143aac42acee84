import { runCommand } from "../tools/commands/runCommand.ts"
import { lookAtFolder } from "../tools/files/listFiles.ts"
import { withAgent } from "./Agent.ts"
import { describeChanges } from "./describeChanges.ts"
import { isRepository } from "./isRepository.ts"
import type { Script } from "./Script.ts"

/** A prompt for loops: most of the time there is little to tell, in one line. */
export const hasAnythingChanged: Script = {
  words: /\bhas anything changed\b/i,
  run: withAgent(async (agent, turn) => {
    if (!isRepository(turn.cwd)) {
      const { value: files = [] } = await agent.use(lookAtFolder, {})
      return `There ${files.length === 1 ? "is one file" : `are ${files.length} files`}.`
    }
    const { value: status } = await agent.use(runCommand, { command: "git status --short" })
    return describeChanges(status?.stdout)
  })
}
