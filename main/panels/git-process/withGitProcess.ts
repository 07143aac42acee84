import { Effect, type PlatformError, type Scope } from "effect"
import { GitError } from "#shared/desktop/modules/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"

/** A repository of millions of files on a slow disk may need most of it. */
export const GIT_COMMAND_TIMEOUT_MS = 60_000

const logger = getLogger("git")

/** The child that the task starts is gone before anybody learns how it went. */
export const withGitProcess = <Result>(
  task: Effect.Effect<Result, GitError | PlatformError.PlatformError, Scope.Scope>,
  workingDirectory: string,
  args: readonly string[]
): Effect.Effect<Result, GitError> =>
  Effect.scoped(task).pipe(
    Effect.timeoutOrElse({
      duration: GIT_COMMAND_TIMEOUT_MS,
      orElse: () =>
        Effect.suspend(() => {
          const timeoutMs = GIT_COMMAND_TIMEOUT_MS
          logger.warn("Git command timed out", { command: args[0], timeoutMs })
          return new GitError({ code: "timed_out" })
        })
    }),
    Effect.catchTag("PlatformError", ({ reason: { _tag, method } }) => {
      const isMissing = _tag === "NotFound" && method === "spawn"
      return new GitError({ code: isMissing ? "git_not_found" : "command_failed" })
    })
  )
