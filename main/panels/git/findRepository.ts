import { Effect } from "effect"
import { resolve } from "node:path"
import { GitError } from "#shared/desktop/modules/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { RunGit } from "../git-process/index.ts"
import { gitFailure } from "./gitFailure.ts"

export interface Repository {
  /** Absolute, and without links, as are the others. */
  readonly root: string
  /** The folder that was asked for, from the root: "packages/app/", or "" for the root itself. */
  readonly folder: string
  /** Holds what belongs to this working copy, such as its index. */
  readonly gitFolder: string
  /** Holds what all working copies share, such as their branches. */
  readonly commonFolder: string
}

const NO_REPOSITORY =
  /not a git repository|must be run in a work tree|cannot change to .*: No such file or directory/

const logger = getLogger("git")

/** The repository that a folder belongs to. Null when it belongs to none or to one without files, or is gone. */
export const findRepository = Effect.fnUntraced(function* (
  runGit: RunGit,
  folder: string
): Effect.fn.Return<Repository | null, GitError> {
  const { exitCode, stdout, stderr } = yield* runGit(folder, [
    "rev-parse",
    "--show-toplevel",
    "--show-prefix",
    "--absolute-git-dir",
    "--git-common-dir"
  ])
  if (exitCode !== 0) {
    const message = stderr.toString()
    if (NO_REPOSITORY.test(message)) return null
    logger.warn("Git refuses a folder", { message })
    return yield* gitFailure({ stderr })
  }
  const [root, prefix, gitFolder, commonFolder, end, ...more] = stdout.toString().split("\n")
  // A name with a line break in it.
  if (
    !root ||
    prefix === undefined ||
    !gitFolder ||
    !commonFolder ||
    end !== "" ||
    more.length > 0
  ) {
    return yield* new GitError({ code: "invalid_output" })
  }
  return {
    root: resolve(root),
    folder: prefix,
    gitFolder: resolve(gitFolder),
    commonFolder: resolve(folder, commonFolder)
  }
})
