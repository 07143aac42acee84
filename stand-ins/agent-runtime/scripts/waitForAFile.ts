import { lookAtFolder } from "../tools/files/listFiles.ts"
import { completeGoal } from "../tools/session/planTools.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

const pauseMs = 500
/** In one turn. A goal then begins another one. */
const maxLooks = 40

/** A goal that whoever watches can meet: until then the agent looks again and again, and pays for it. */
export const waitForAFile: Script = {
  words: /\buntil `?([\w./-]+)`? is there\b/i,
  run: withAgent(async (agent, turn) => {
    const [, name = ""] = waitForAFile.words.exec(turn.prompt.text) ?? []
    for (let look = 1; look <= maxLooks; look++) {
      const { value: files = [] } = await agent.use(lookAtFolder, {})
      if (files.includes(name)) {
        await agent.use(completeGoal, { status: "completed" })
        return `\`${name}\` is there.`
      }
      if (!turn.goal.isOpen()) break
      await agent.think(`Look ${look}: \`${name}\` is not among the ${files.length} files.`)
      await agent.pause(pauseMs)
    }
    return `\`${name}\` is not there yet.`
  })
}
