import { Effect } from "effect"
import { GitError } from "#shared/desktop/modules/index.ts"
import type { RunGit } from "../../git-process/index.ts"
import type { Repository } from "../findRepository.ts"
import { gitFailure } from "../gitFailure.ts"
import type { ReadSettings } from "../settings/makeReadSettings.ts"
import { readStatus, type Status } from "./readStatus.ts"

/** What has changed in a working copy, as git tells it. */
export const makeReadStatus = (runGit: RunGit, readSettings: ReadSettings) =>
  Effect.fnUntraced(function* (repository: Repository): Effect.fn.Return<Status, GitError> {
    const { settings, showsUntracked } = yield* readSettings(repository)
    const askWith = (...options: readonly string[]) => {
      const untracked = `--untracked-files=${showsUntracked ? "all" : "no"}`
      const args = ["status", "--porcelain=v2", "-z", untracked, ...options]
      return runGit(repository.root, args, { settings })
    }
    let result = yield* askWith()
    // To find what was renamed git reads old contents, which a partial clone may not have.
    if (result.exitCode !== 0) result = yield* askWith("--no-renames")
    if (result.exitCode !== 0) return yield* gitFailure(result)
    const { stdout } = result
    return yield* Effect.tryPromise({
      try: () => readStatus(stdout),
      catch: () => new GitError({ code: "invalid_output" })
    })
  })
