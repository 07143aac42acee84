/*
 * Builds the actions of a `find` expression as predicates that the walk calls for each entry. Text
 * and failures go to the shared `FindOutput`, and commands go through `run`, which answers whether
 * they succeeded. Pruning only marks an entry, and whoever walks the folders has to ask `isPruned`
 * afterwards. Commands that take many names collect them across calls, so `finish` must be awaited
 * after the walk, or the last names would never be handed over.
 */
import type { CommandContext } from "just-bash"
import { posix } from "node:path"
import { FOLDER_SHELL_LIMITS } from "../../../limits/folderShellLimits.ts"
import { describeFileError } from "../describeFileError.ts"
import { quoteWord } from "../quoteWord.ts"
import { formatEntry } from "./formatEntry.ts"
import type { FoundEntry, Predicate } from "./FoundEntry.ts"

export interface FindActions {
  readonly prune: Predicate
  readonly quit: Predicate
  readonly print: (end: string) => Predicate
  readonly printFormat: (format: string) => Predicate
  readonly remove: Predicate
  /** True when the command succeeds. */
  readonly run: (command: readonly string[], isInFolder: boolean) => Predicate
  /** With many names at once. */
  readonly runTogether: (command: readonly string[], isInFolder: boolean) => Predicate
}

export interface FindOutput {
  readonly write: (text: string) => void
  /** The search goes on, and ends as failed. */
  readonly fail: (message: string) => void
  readonly writeError: (text: string) => void
}

/** Thrown to end the search where it is. */
export class FindQuit extends Error {}

export function createFindActions(
  { exec, fs, cwd, signal }: CommandContext,
  output: FindOutput
): {
  readonly actions: FindActions
  readonly isPruned: (entry: FoundEntry) => boolean
  /** Runs the commands that still wait for more names. */
  readonly finish: () => Promise<void>
} {
  // Goes by object, not by path: `isPruned` needs the same entry that `prune` was given.
  const pruned = new WeakSet<FoundEntry>()
  const waiting: (() => Promise<void>)[] = []

  async function run(command: readonly string[], folder: string): Promise<boolean> {
    const [name = "", ...args] = command
    if (exec === undefined) throw new Error("this shell runs no other commands")
    const result = await exec(quoteWord(name), { cwd: folder, args, ...(signal && { signal }) })
    output.write(result.stdout)
    output.writeError(result.stderr)
    return result.exitCode === 0
  }

  return {
    isPruned: (entry) => pruned.has(entry),
    async finish() {
      for (const runWaiting of waiting) await runWaiting()
    },
    actions: {
      prune(entry) {
        pruned.add(entry)
        return true
      },
      quit() {
        throw new FindQuit()
      },
      print: (end) => (entry) => {
        output.write(entry.path + end)
        return true
      },
      printFormat: (format) => async (entry) => {
        output.write(await formatEntry(format, entry))
        return true
      },
      async remove(entry) {
        // The folder that it was called in stays, and so does what holds it.
        if (/^\.\.?$/.test(posix.basename(entry.path))) return true
        try {
          // Not recursive: a folder can go only once what it held is gone.
          await fs.rm(entry.resolvedPath, { recursive: false })
          return true
        } catch (error) {
          output.fail(`cannot delete '${entry.path}': ${describeFileError(error)}`)
          return false
        }
      },
      run: (command, isInFolder) => (entry) => {
        const { name, folder } = readPlace(entry, isInFolder)
        // A function gives the name, so that `$&` or `$1` in it stays as it is.
        return run(
          command.map((word) => word.replaceAll("{}", () => name)),
          folder
        )
      },
      runTogether(command, isInFolder) {
        // Each call has its own names, so two such actions in one expression never mix theirs.
        let names: string[] = []
        let length = 0
        let folderOfNames = cwd
        const runNames = async () => {
          if (names.length === 0) return
          const words = [...command, ...names]
          // Emptied before the command is awaited; the words are already copied.
          names = []
          length = 0
          // An empty message marks the search as failed without a line of its own.
          if (!(await run(words, folderOfNames))) output.fail("")
        }
        waiting.push(runNames)
        return async (entry) => {
          const { name, folder } = readPlace(entry, isInFolder)
          const isFull = length + name.length > FOLDER_SHELL_LIMITS.maxLineLength
          // Names from different folders can't share a run, as each run has one working folder.
          // This has to come before `folderOfNames` changes, because `runNames` still reads the
          // old one.
          if (folder !== folderOfNames || isFull) await runNames()
          folderOfNames = folder
          names.push(name)
          length += name.length + 1
          // True even when a run fails: the result may come many entries later, so it only affects
          // the exit code.
          return true
        }
      }
    }
  }

  // For `/a/b.txt`, a command run in the folder gets `./b.txt` and works in `/a`. Otherwise it
  // gets the path as printed and works where `find` was called.
  function readPlace({ path, name, resolvedPath }: FoundEntry, isInFolder: boolean) {
    return isInFolder
      ? { name: `./${name}`, folder: posix.dirname(resolvedPath) }
      : { name: path, folder: cwd }
  }
}
