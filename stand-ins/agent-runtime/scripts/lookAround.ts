/*
 * Reports what can be learned about the folder without changing it: the number of files, the start
 * of a readme, the npm scripts and the state in git. Each source may be lacking. Its part of the
 * answer is then an empty or false value, and the filter at the end drops it, so the other parts
 * still make a whole answer.
 */
import { runCommand } from "../tools/commands/runCommand.ts"
import { lookAtFolder } from "../tools/files/listFiles.ts"
import { readFile } from "../tools/files/readFile.ts"
import { withAgent } from "./Agent.ts"
import { describeChanges } from "./describeChanges.ts"
import { isRepository } from "./isRepository.ts"
import { readPackage } from "./readPackage.ts"
import type { Script } from "./Script.ts"

const shownLength = 400

/** For a prompt that no script has words for: says so, and what there is in the folder. */
export const lookAround: Script = {
  words: /^/,
  suggestion: "Fix the failing test",
  run: withAgent(async (agent, turn) => {
    await agent.think("I have no model, and no script for this. I can still look at the folder.")
    const { value: files = [], failure } = await agent.use(lookAtFolder, {})
    // The pattern covers the whole path, so `README` and `readme.md` match, but `docs/readme.md`
    // doesn't.
    const readme = files.find((file) => /^readme(?:\.\w+)?$/i.test(file))
    const { value: text = "" } = readme
      ? await agent.use(readFile, { filePath: agent.pathOf(readme) })
      : {}
    const { value: status } = isRepository(turn.cwd)
      ? await agent.use(runCommand, { command: "git status --short" })
      : {}
    const { scripts } = await readPackage(turn.cwd)
    const commands = Object.keys(scripts).map((name) => `\`npm run ${name}\``)
    // A failed listing puts its message where the number of files would stand. Outside a
    // repository `status` is undefined, which leaves out the part about changes.
    return [
      "I work by scripts and have none for this, so I have only looked at the folder.",
      failure ?? `It holds ${files.length === 1 ? "one file" : `${files.length} files`}.`,
      text && `${readme} begins: “${text.trim().slice(0, shownLength)}”`,
      commands.length > 0 && `It knows these commands: ${commands.join(", ")}.`,
      status?.exitCode === 0 && describeChanges(status.stdout),
      "Ask me to fix the failing test, to rename something everywhere, to start the dev server, or for a review with three helpers."
    ]
      .filter(Boolean)
      .join("\n\n")
  })
}
