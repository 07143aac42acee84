/*
 * Runs the tests and, when they fail, tries single small changes in the files that the output
 * leads to. The trials happen in a `TrialCopy`; the real folder gets one edit at the end, followed
 * by another run of the tests. `readSuspects` supplies the texts that `findMend` varies, and the
 * same texts are the starting point for that edit. Paths therefore stay relative to the folder, as
 * in the listing, from the first step to the last.
 */
import { dirname, join, normalize } from "node:path"
import { runCommand, type CommandValue } from "../tools/commands/runCommand.ts"
import { editFile } from "../tools/files/editFile.ts"
import { lookAtFolder } from "../tools/files/listFiles.ts"
import { readFile } from "../tools/files/readFile.ts"
import type { ToolEnd } from "../tools/useTool.ts"
import { withAgent, type Agent } from "./Agent.ts"
import { findChanges } from "./findChanges.ts"
import { proposeMends, type Mend } from "./mending/proposeMends.ts"
import { TrialCopy } from "./mending/TrialCopy.ts"
import { readPackage } from "./readPackage.ts"
import type { Script } from "./Script.ts"

const codeFile = /\.[cm]?[jt]sx?$/
/**
 * The word needs a separator on both sides: `test/sum.js` and `sum.spec.ts` match, `src/latest.ts`
 * doesn't.
 */
const testFile = /(?:^|[/._])(?:tests?|spec)[/._]/
/** How long it looks for a change that helps. */
const searchMs = 120_000

/** Runs the tests, finds what one small change would mend, and makes it once it is allowed. */
export const fixTheFailingTest: Script = {
  words: /\b(?:failing|broken|red) tests?\b|\bfix (?:the |my |our )*tests?\b/i,
  suggestion: "Run the tests once more",
  run: withAgent(async (agent, turn) => {
    await agent.think("First I want to see the failure myself.")
    const { scripts } = await readPackage(turn.cwd)
    const command = scripts["test"] === undefined ? "node --test" : "npm test"
    const first = await runTests(agent, command)
    if (!first.value) return `I couldn't run the tests: ${first.failure}`
    if (first.value.exitCode === 0) return "All tests pass. There is nothing to fix."

    const files = (await agent.use(lookAtFolder, {})).value ?? []
    const suspects = await readSuspects(agent, files, first.value.stdout + first.value.stderr)
    if (suspects.size === 0) {
      return "The tests fail, but I don't see which file of yours they are about."
    }
    // The copy runs the script's own text where there is one, not `npm test`. Its binaries are
    // still found, because `TrialCopy` puts `node_modules/.bin` first in the PATH.
    const mend = await findMend(agent, { files, suspects, testCommand: scripts["test"] ?? command })
    if (!mend) {
      return "The tests still fail. No small change that I know of helps in the files they use. This one needs a person."
    }
    await agent.say(
      `Line ${mend.line} of ${mend.file} is wrong. It should read \`${mend.meant.trim()}\`.`
    )
    const edit = await agent.use(editFile, {
      filePath: agent.pathOf(mend.file),
      changes: findChanges(suspects.get(mend.file)!, mend.text)
    })
    if (edit.failure) return `I have changed nothing. ${edit.failure}`
    // A mend only has to lower the number of failures, so this run decides whether all of them are
    // gone.
    const { value: last } = await runTests(agent, command)
    return last?.exitCode === 0
      ? `All tests pass now. I changed one line in ${mend.file}.`
      : `I changed one line in ${mend.file}, which mends a part. Some tests still fail: ask me again to go on.`
  })
}

const runTests = (agent: Agent, command: string): Promise<ToolEnd<CommandValue>> =>
  agent.use(runCommand, { command, description: "Run the tests", timeoutMs: 600_000 })

/** The files that the tests' output names and that those tests import, with their texts. */
async function readSuspects(
  agent: Agent,
  files: readonly string[],
  printed: string
): Promise<ReadonlyMap<string, string>> {
  const suspects = new Map<string, string>()
  // A relative path is also found inside an absolute one in the output. At most ten files start
  // the search, and their imports come on top.
  const named = files.filter((file) => codeFile.test(file) && printed.includes(file)).slice(0, 10)
  for (const name of named) {
    const { value: text = "" } = await agent.use(readFile, { filePath: agent.pathOf(name) })
    // A test named in the output is read for its imports but not added here, so that its
    // expectations aren't what gets changed.
    if (!testFile.test(name)) suspects.set(name, text)
    for (const [, path] of text.matchAll(
      /(?:from|import|require\()\s*["'](\.{1,2}\/[^"'\n]+)["']/g
    )) {
      // From `test/sum.test.js`, `../src/sum.js` becomes `src/sum.js`, the form the listing has. A
      // path that isn't in the listing is skipped.
      const file = normalize(join(dirname(name), path!))
      if (!files.includes(file) || suspects.has(file)) continue
      const { value } = await agent.use(readFile, { filePath: agent.pathOf(file) })
      if (value !== undefined) suspects.set(file, value)
    }
  }
  return suspects
}

interface Search {
  readonly files: readonly string[]
  readonly suspects: ReadonlyMap<string, string>
  readonly testCommand: string
}

/** Tries changes in a copy until fewer tests fail, and takes the best. */
async function findMend(
  agent: Agent,
  { files, suspects, testCommand }: Search
): Promise<(Mend & { readonly file: string }) | undefined> {
  const { cwd, signal } = agent.turn
  await agent.think(
    `The tests use ${[...suspects.keys()].join(", ")}. I try small changes there, in a copy of the folder.`
  )
  // The copy is deleted on every way out of this function, also when a trial throws.
  await using copy = await TrialCopy.make(cwd, files)
  if (!copy) return undefined
  // The starting count is taken in the copy, so that it compares with the trials. It is Infinity
  // when the output shows no count, and then any trial with a readable count is better.
  let fewest = await copy.countFailures(testCommand, signal)
  let best: (Mend & { readonly file: string }) | undefined
  const deadline = Date.now() + searchMs
  for (const [file, text] of suspects) {
    for (const mend of proposeMends(text)) {
      // Looked at only between trials, so a trial that has begun may run past the deadline.
      if (Date.now() > deadline) return best
      await copy.write(file, mend.text)
      const failures = await copy.countFailures(testCommand, signal)
      // On a tie the earlier mend stays: from 3 failures, trials with 3, 2 and 2 make the second
      // one the best.
      if (failures < fewest) {
        best = { ...mend, file }
        fewest = failures
      }
      if (failures === 0) return best
    }
    // Restores the file before the next one is varied, so that each trial holds just one change.
    // Between mends of the same file this isn't needed, as each carries the whole text.
    await copy.write(file, text)
  }
  return best
}
