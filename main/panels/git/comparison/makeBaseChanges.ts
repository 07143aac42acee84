/*
 * Follows a folder's repository and turns it into two live streams: what the branch changed
 * against its base, and the diff of one path among those changes. Both are built on the same inner
 * stream, which resolves the comparison for the repository it is handed, or finds out why there is
 * none. The first stream reduces that result to what is shown. The second looks up the path's
 * entry and has readDiff read its two sides.
 */
import { Effect, Stream } from "effect"
import type { GitComparison, GitDiff, GitError } from "#shared/desktop/modules/index.ts"
import { toShownChanges } from "../changes/toShownChanges.ts"
import type { Repository } from "../findRepository.ts"
import type { Git } from "../makeGit.ts"
import { lookEachTurn } from "../watch/lookEachTurn.ts"
import { whyNoRepository, type NoRepository } from "../whyNoRepository.ts"
import type { BaseComparison } from "./makeResolveBaseComparison.ts"

interface Compared {
  readonly repository: Repository | null
  readonly comparison: BaseComparison | NoRepository
}

/** What the whole branch has changed, beside the one that it came from. */
export function makeBaseChanges({ followRepository, resolveBaseComparison, readDiff }: Git) {
  const follow = (folder: string, base: string | null): Stream.Stream<Compared, GitError> =>
    followRepository(folder).pipe(
      lookEachTurn((repository) =>
        repository
          ? Effect.map(resolveBaseComparison(repository.root, base), (comparison) => ({
              repository,
              comparison
            }))
          : Effect.map(whyNoRepository(folder), (comparison): Compared => ({
              repository,
              comparison
            }))
      ),
      // As long as no branch moves, the same comparison is at hand.
      Stream.changesWith((last, next) => last.comparison === next.comparison)
    )

  return {
    comparison: (folder: string, base: string | null): Stream.Stream<GitComparison, GitError> =>
      Stream.changes(Stream.map(follow(folder, base), toComparison)),

    /** Null when the branch does not change the path. */
    diff: (
      folder: string,
      base: string | null,
      path: string
    ): Stream.Stream<GitDiff | null, GitError> =>
      follow(folder, base).pipe(
        lookEachTurn(({ repository, comparison }) => {
          // Results such as Shallow, BaseMissing or NoHead carry no list. They count as empty
          // here, so the diff is null and not a failure.
          const changes = "changes" in comparison ? comparison.changes : []
          // A renamed file is found under its new path; asking for the old one gives null.
          const changed = changes.find(({ change }) => change.path === path)
          return repository && changed ? readDiff(repository, changed) : Effect.succeed(null)
        }),
        Stream.changes
      )
  }
}

function toComparison({ repository, comparison }: Compared): GitComparison {
  if (!("changes" in comparison)) return comparison
  const { changes } = comparison
  // Counted on the full list, so the number does not depend on what toShownChanges hands back.
  const count = changes.length
  return {
    ...comparison,
    folder: repository?.folder ?? "",
    changes: toShownChanges([{ count, changes }]),
    count
  }
}
