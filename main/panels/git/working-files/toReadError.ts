import { Effect } from "effect"
import { GitError } from "#shared/desktop/modules/index.ts"

export interface FileChanged {
  readonly _tag: "Unavailable"
  readonly reason: "file_changed"
}

/** The file is not what git has just seen. Git will say what it is now. */
const CHANGED_CODES = new Set(["ENOENT", "ENOTDIR", "EISDIR", "ELOOP", "EINVAL"])

export const toReadError = (error: unknown): Effect.Effect<FileChanged, GitError> =>
  CHANGED_CODES.has(`${(error as NodeJS.ErrnoException).code}`)
    ? Effect.succeed({ _tag: "Unavailable", reason: "file_changed" })
    : Effect.fail(new GitError({ code: "unreadable" }))
