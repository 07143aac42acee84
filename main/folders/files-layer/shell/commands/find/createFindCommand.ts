/*
 * Implements `find`: it splits the words into starting points, options and expression, turns the
 * expression into one predicate, and walks the entries with it. Actions and the walk report
 * through one `FindOutput`, whose `fail` sets the exit code without stopping the search. An error
 * that is thrown ends the search, but what was found up to then is still returned. Names that wait
 * for a joint command are handed over after the walk.
 */
import { type Command, type CommandContext, defineCommand } from "just-bash"
import { runCommand } from "../../runningCommand.ts"
import { describeFileError } from "../describeFileError.ts"
import { createFindActions, type FindOutput, FindQuit } from "./FindActions.ts"
import type { TestTools } from "./findTests.ts"
import type { FoundEntry } from "./FoundEntry.ts"
import { parseFindExpression } from "./parseFindExpression.ts"
import { readFindOptions } from "./readFindOptions.ts"
import { walkEntries } from "./walkEntries.ts"

/**
 * In place of the emulator's `find`, which takes `-exec` for true whatever the command says, and so would
 * delete files after a copy that had failed. Its `-mtime`, `-size` and `-regex` fit more entries than real
 * ones, too.
 */
export function createFindCommand(): Command {
  return defineCommand("find", (args, context) =>
    runCommand("find", context, async () => {
      const chunks: string[] = []
      let length = 0
      let stderr = ""
      let exitCode = 0
      const output: FindOutput = {
        write(text) {
          length += text.length
          // Counted before the text is kept, so the chunks never exceed the limit. The error ends
          // the search as failed, with the earlier chunks still printed.
          if (length > context.limits.maxOutputSize) throw new Error("the output is too long")
          chunks.push(text)
        },
        writeError: (text) => void (stderr += text),
        fail(message) {
          exitCode = 1
          if (message !== "") stderr += `find: ${message}\n`
        }
      }
      try {
        await find(args, context, output)
      } catch (error) {
        // An aborted call is passed on to `runCommand` instead of becoming an ordinary `find`
        // message.
        if (context.signal?.aborted === true) throw error
        output.fail(describeFileError(error))
      }
      return { stdout: chunks.join(""), stderr, exitCode }
    })
  )
}

async function find(
  args: readonly string[],
  context: CommandContext,
  output: FindOutput
): Promise<void> {
  const { fs, cwd } = context
  // The expression begins at the first word with a dash and something behind it, or at `(`, `!` or
  // `,`. A lone `-` is still a starting point.
  const end = args.findIndex((word) => /^(?:-.+|[(!,])$/.test(word))
  const startingPoints = end === -1 ? args : args.slice(0, end)
  const { options, expression } = readFindOptions(end === -1 ? [] : args.slice(end))
  const starts = startingPoints.length === 0 ? ["."] : startingPoints
  const { actions, isPruned, finish } = createFindActions(context, output)

  // Looks at bare words without knowing their role: in `-name -delete` the pattern counts as well,
  // which only turns reading ahead off.
  const isUsed = (words: readonly string[]) => expression.some((word) => words.includes(word))
  const walk = (visit: (entry: FoundEntry) => unknown) =>
    walkEntries({
      starts,
      options,
      context,
      isPruned,
      // What changes the folders, or skips some, must not meet what was read before.
      canReadAhead: !isUsed(["-exec", "-execdir", "-delete", "-prune", "-quit"]),
      needsStats: isUsed(["-size", "-mtime", "-mmin", "-newer", "-perm", "-empty", "-printf"]),
      onFailure: output.fail,
      visit
    })

  const tools: TestTools = {
    async modifiedAt(path) {
      const { mtime } = await fs.stat(fs.resolvePath(cwd, path)).catch((error: unknown) => {
        throw new Error(`'${path}': ${describeFileError(error)}`)
      })
      return mtime.getTime()
    },
    isEmptyFolder: async ({ resolvedPath }) => (await fs.readdir(resolvedPath)).length === 0,
    async matchPaths(regex, isCaseIgnored) {
      const paths: string[] = []
      // A walk of its own, which only gathers paths and runs no action, so that one `grep` can
      // judge them all together.
      await walk(({ path }) => paths.push(path))
      return matchPaths({ paths, regex, isCaseIgnored }, context)
    }
  }
  const evaluate = await parseFindExpression(expression, tools, actions)
  try {
    await walk(evaluate)
  } catch (error) {
    // `-quit` ends only the walk: `finish` still runs the commands for the names gathered before
    // it.
    if (!(error instanceof FindQuit)) throw error
  }
  await finish()
}

/** By the emulator's `grep`, which no pattern can keep busy for long. */
async function matchPaths(
  {
    paths,
    regex,
    isCaseIgnored
  }: { readonly paths: readonly string[]; readonly regex: string; readonly isCaseIgnored: boolean },
  { exec, cwd, signal }: CommandContext
): Promise<ReadonlySet<string>> {
  if (exec === undefined) throw new Error("this shell runs no other commands")
  // With `-x` the pattern has to fit the whole path, not a piece of it. The input has one path per
  // line, so a path with a line break is left out and never matches; it would look like two.
  const { stdout, stderr, exitCode } = await exec("grep", {
    cwd,
    args: [isCaseIgnored ? "-xiE" : "-xE", "-e", regex],
    stdin: paths.filter((path) => !path.includes("\n")).join("\n"),
    ...(signal && { signal })
  })
  // For `grep`, 1 just means that nothing matched.
  if (exitCode > 1) throw new Error(stderr.trim())
  return new Set(stdout.split("\n"))
}
