import { Effect } from "effect"
import { GitError } from "#shared/desktop/modules/index.ts"
import type { Environment } from "../../work/login-shell/index.ts"
import { gitEnvironment } from "./gitEnvironment.ts"
import { gitProcess, type GitProcessResult } from "./gitProcess.ts"
import { isAppleGitPlaceholderOutput } from "./isAppleGitPlaceholderOutput.ts"
import { withGitProcess } from "./withGitProcess.ts"

export interface GitOptions {
  readonly settings?: readonly GitSetting[]
  readonly maxOutputBytes?: number
  readonly input?: string
}

export type GitSetting = readonly [name: string, value: string]

/** Runs a command that only reads, in a folder. How it exits is for the caller to judge. */
export type RunGit = (
  folder: string,
  args: readonly string[],
  options?: GitOptions
) => Effect.Effect<GitProcessResult, GitError>

/** Names of 500,000 files. */
const MAX_OUTPUT_BYTES = 64 * 1024 * 1024

/** The user's own git, as in a terminal of theirs. */
export const makeRunGit = (readEnvironment: () => Promise<Environment>): RunGit =>
  Effect.fnUntraced(function* (
    folder,
    args,
    { settings = [], maxOutputBytes = MAX_OUTPUT_BYTES, input } = {}
  ) {
    const environment = gitEnvironment(yield* Effect.promise(readEnvironment))
    const task = gitProcess([...commonArguments(folder, settings), ...args], {
      environment: { ...environment, ...settingVariables(settings) },
      maxOutputBytes,
      input
    })
    const result = yield* withGitProcess(task, folder, args)
    if (isAppleGitPlaceholderOutput(result)) return yield* new GitError({ code: "git_not_found" })
    return result
  })

/** Paths are names here, never patterns. */
const commonArguments = (folder: string, settings: readonly GitSetting[]): readonly string[] => [
  "--no-pager",
  "--literal-pathspecs",
  "-C",
  folder,
  "-c",
  "core.fsmonitor=false",
  ...settings.filter(isPlain).flatMap(([name, value]) => ["-c", `${name}=${value}`])
]

/** Git ends a name at its first "=", so a repository could give names that no argument reaches. */
const settingVariables = (settings: readonly GitSetting[]): Environment => {
  const rest = settings.filter((setting) => !isPlain(setting))
  const variables = rest.flatMap(([name, value], place) => [
    [`GIT_CONFIG_KEY_${place}`, name],
    [`GIT_CONFIG_VALUE_${place}`, value]
  ])
  return { ...Object.fromEntries(variables), GIT_CONFIG_COUNT: `${rest.length}` }
}

const isPlain = ([name]: GitSetting): boolean => !name.includes("=")
