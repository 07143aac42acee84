import { Effect } from "effect"
import type { FilesError } from "#shared/desktop/modules/index.ts"
import { toFilesError } from "./toFilesError.ts"

/** Work on files that fails as pages hear of it. */
export const attempt = <Value>(
  work: (signal: AbortSignal) => Promise<Value>
): Effect.Effect<Value, FilesError> => Effect.tryPromise({ try: work, catch: toFilesError })
