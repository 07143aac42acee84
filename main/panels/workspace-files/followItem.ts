import { Effect, Stream } from "effect"
import { join } from "node:path"
import type { FilesError } from "#shared/desktop/modules/index.ts"
import { findRealPath } from "../../desktop/local-files/index.ts"
import { followPlaces, type WatchedPlaces } from "../folder-watch/index.ts"
import { attempt } from "./paths/attempt.ts"
import { findItem } from "./paths/findItem.ts"
import { toFilesError } from "./paths/toFilesError.ts"

export interface FollowedItem<Value> {
  readonly folder: string
  readonly path: string
  /** Also what comes and goes in it. */
  readonly withEntries?: boolean
  readonly read: () => Promise<Value>
  /** Shown while it cannot be read any more: it may come back. */
  readonly lost: Value
  readonly isSame: (left: Value, right: Value) => boolean
}

/** What is read of an item of the workspace, now and after each change. Fails if there is nothing at first. */
export const followItem = <Value>({
  folder,
  path,
  withEntries = false,
  read,
  lost,
  isSame
}: FollowedItem<Value>): Stream.Stream<Value, FilesError> =>
  Stream.suspend(() => {
    let hasBeenRead = false
    const readNow = attempt(read).pipe(
      Effect.tap(() =>
        Effect.sync(() => {
          hasBeenRead = true
        })
      ),
      Effect.catch((error) => (hasBeenRead ? Effect.succeed(lost) : Effect.fail(error)))
    )
    return followPlaces(() => findPlaces(folder, path, withEntries)).pipe(
      Stream.mapEffect(() => readNow),
      Stream.changesWith(isSame)
    )
  })

/** The item as it is named, and where links have led. What lies outside of the workspace is not watched. */
async function findPlaces(
  folder: string,
  path: string,
  withEntries: boolean
): Promise<WatchedPlaces> {
  const root = await findRealPath(folder).catch(() => folder)
  const paths = await findItem(folder, path).then(
    (item) => [...new Set([join(root, path), item.path])],
    (error) => (toFilesError(error).code === "not_found" ? [join(root, path)] : [])
  )
  return { root, paths, withEntries }
}
