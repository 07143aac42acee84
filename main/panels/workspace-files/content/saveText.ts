/*
 * The path is settled first, then replaceText writes to it, and failures of both steps reach one
 * handler. With a null baseDigest the file may be absent, so findPlace accepts a path whose
 * folders are gone too.
 */
import { Effect } from "effect"
import { FilesError, type SaveFileResult } from "#shared/desktop/modules/index.ts"
import { replaceText, type EditedText } from "../../file-contents/index.ts"
import { attempt } from "../paths/attempt.ts"
import { findItem, findPlace } from "../paths/findItem.ts"
import { toFilesError } from "../paths/toFilesError.ts"

/** Writes a text file of the workspace, if it is still the one that was edited. */
export const saveText = (
  folder: string,
  edited: EditedText
): Effect.Effect<SaveFileResult, FilesError> =>
  attempt(async () =>
    edited.baseDigest === null
      ? findPlace(folder, edited.path)
      : (await findItem(folder, edited.path)).path
  ).pipe(
    Effect.flatMap((path) => Effect.mapError(replaceText(path, edited), toFilesError)),
    Effect.catch((failure): Effect.Effect<SaveFileResult, FilesError> => {
      // If an edited file was deleted meanwhile, the page gets a conflict with no digest to
      // compare, not an error.
      const isGone = failure.code === "not_found" && edited.baseDigest !== null
      if (isGone) return Effect.succeed({ _tag: "Conflict", digest: null })
      return Effect.fail(
        failure.code === "unreadable" ? new FilesError({ code: "action_failed" }) : failure
      )
    })
  )
