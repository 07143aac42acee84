/*
 * Removes build folders directly under the working folder, but only those in which the file
 * listing names nothing. The listing has to come first, because it decides which folders are kept.
 * The answer rests on a second look at the disk after the commands have run.
 */
import { statSync } from "node:fs"
import { join } from "node:path"
import { runCommand } from "../tools/commands/runCommand.ts"
import { lookAtFolder } from "../tools/files/listFiles.ts"
import { withAgent } from "./Agent.ts"
import { readPackage } from "./readPackage.ts"
import type { Script } from "./Script.ts"

const buildFolders = ["build", "dist", "out", "coverage", "target"]

/** Deletes what a build has made, never what somebody has written. */
export const cleanTheBuildFolder: Script = {
  words: /\bclean\b[^]*\bbuild\b/i,
  suggestion: "Build it again",
  run: withAgent(async (agent, turn) => {
    const { value: files = [], failure } = await agent.use(lookAtFolder, {})
    // Going on with the empty default list would make each folder look like build output and have
    // it deleted.
    if (failure) return failure
    const found = findBuildFolders(turn.cwd)
    // The slash matters: `builder/a.ts` must not count as a file in `build`.
    const isWritten = (folder: string): boolean =>
      files.some((file) => file.startsWith(`${folder}/`))
    const kept = found.filter(isWritten)
    const made = found.filter((folder) => !isWritten(folder))
    if (kept.length > 0) {
      await agent.say(`I leave ${kept.join(", ")}: files of the project are in there.`)
    }
    if (made.length === 0) return "There is no build folder to clean."

    const { scripts } = await readPackage(turn.cwd)
    const commands =
      scripts["clean"] === undefined ? made.map((folder) => `rm -r ${folder}`) : ["npm run clean"]
    for (const command of commands) await agent.use(runCommand, { command })
    // A refused or failed command shows up here, since its folder is still on the disk. Kept
    // folders are filtered out, or they would be reported as left over.
    const left = findBuildFolders(turn.cwd).filter((folder) => made.includes(folder))
    return left.length === 0 ? `${made.join(", ")}: gone.` : `Still there: ${left.join(", ")}.`
  })
}

const findBuildFolders = (cwd: string): readonly string[] =>
  buildFolders.filter((folder) =>
    statSync(join(cwd, folder), { throwIfNoEntry: false })?.isDirectory()
  )
