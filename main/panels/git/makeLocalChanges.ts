/*
 * Turns a stream of folders into one shared stream of looks, each holding a status or the reason
 * why there is none. The list of changes and the diffs draw on it, so a further diff costs no
 * further status. Each look carries its folder, by which followers pick out their own.
 */
import { Effect, Stream } from "effect"
import type { ChangeGroup, GitChanges, GitDiff, GitError } from "#shared/desktop/modules/index.ts"
import { findChange } from "./changes/localChanges.ts"
import type { Status } from "./changes/readStatus.ts"
import { shownLocalChanges } from "./changes/shownLocalChanges.ts"
import type { Repository } from "./findRepository.ts"
import type { Git } from "./makeGit.ts"
import { lookEachTurn } from "./watch/lookEachTurn.ts"
import { whyNoRepository, type NoRepository } from "./whyNoRepository.ts"

/** What git said of a folder at one moment. */
interface Look {
  readonly folder: string
  readonly found: { readonly repository: Repository; readonly status: Status } | NoRepository
}

/** What has changed in the working copy. Git is asked once for all who follow. */
export const makeLocalChanges = Effect.fnUntraced(function* (
  { followRepository, readStatus, readDiff }: Git,
  folders: Stream.Stream<string, GitError>
) {
  const follow = (folder: string): Stream.Stream<Look, GitError> =>
    followRepository(folder).pipe(
      lookEachTurn((repository) =>
        repository
          ? Effect.map(readStatus(repository), (status) => ({
              folder,
              found: { repository, status }
            }))
          : Effect.map(whyNoRepository(folder), (found): Look => ({ folder, found }))
      )
    )
  // A new folder ends the following of the last one. Whoever joins late gets the latest look
  // through the replay, and whoever is slow skips to the newest, as one look is all that is held.
  const looks = yield* Stream.share(Stream.switchMap(Stream.changes(folders), follow), {
    capacity: 1,
    strategy: "sliding",
    replay: 1
  })
  // The replayed look may still be of the folder before, and must not be shown for this one.
  const looksAt = (folder: string) => Stream.filter(looks, (look) => look.folder === folder)

  return {
    changes: (folder: string): Stream.Stream<GitChanges, GitError> =>
      Stream.map(Stream.changesWith(looksAt(folder), isSameLook), toChanges),

    /** Null once the change is gone. */
    diff: (
      folder: string,
      group: ChangeGroup,
      path: string
    ): Stream.Stream<GitDiff | null, GitError> =>
      looksAt(folder).pipe(
        lookEachTurn(({ found }) => {
          // Runs at each look, even when the status is the same: a second edit to a modified file
          // can leave the status output as it was, yet changes the diff.
          const changed = "status" in found && findChange(found.status, group, path)
          return changed ? readDiff(found.repository, changed) : Effect.succeed(null)
        }),
        Stream.changes
      )
  }
})

/**
 * Statuses are compared by root and by git's raw bytes, which spares comparing parsed entries. A
 * change between having a repository and having none always counts.
 */
const isSameLook = ({ found: last }: Look, { found: next }: Look): boolean =>
  "status" in last && "status" in next
    ? last.repository.root === next.repository.root && last.status.output.equals(next.status.output)
    : !("status" in last || "status" in next) && "folder" in last === "folder" in next

const toChanges = ({ found }: Look): GitChanges =>
  "status" in found
    ? {
        _tag: "Repository",
        folder: found.repository.folder,
        ...shownLocalChanges(found.status)
      }
    : found
