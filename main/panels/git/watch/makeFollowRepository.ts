import { Effect, Stream } from "effect"
import { existsSync } from "node:fs"
import { stat } from "node:fs/promises"
import { dirname, join, parse } from "node:path"
import type { GitError } from "#shared/desktop/modules/index.ts"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { followPlaces, followTree } from "../../folder-watch/index.ts"
import type { RunGit } from "../../git-process/index.ts"
import { findRepository, type Repository } from "../findRepository.ts"
import type { ReadSettings } from "../settings/makeReadSettings.ts"

export type FollowRepository = (folder: string) => Stream.Stream<Repository | null, GitError>

/** Each costs the watches of its folders. */
const MAX_WATCHED_FILES = 1000

/** A folder's repository now, and again whenever git may say something else of it. Null without one. */
export function makeFollowRepository(runGit: RunGit, readSettings: ReadSettings): FollowRepository {
  /** What nobody sees who follows the files that git does not ignore. */
  const findHidden = Effect.fnUntraced(function* (repository: Repository) {
    const { root, gitFolder } = repository
    const tracked = yield* runGit(root, [
      "ls-files",
      "--cached",
      "--ignored",
      "--exclude-standard",
      "-z"
    ])
    const ignored = tracked.stdout.toString().split("\0").slice(0, -1)
    const { submodules } = yield* readSettings(repository)
    return [
      join(gitFolder, "index"),
      ...ignored.slice(0, MAX_WATCHED_FILES).map((path) => join(root, path)),
      ...submodules.flatMap((inner) => [
        join(inner.gitFolder, "HEAD"),
        join(inner.gitFolder, "index")
      ])
    ]
  })

  const turnsIn = (repository: Repository): Stream.Stream<unknown> => {
    const { root, commonFolder } = repository
    const hidden = followPlaces(async () => ({
      root: parse(root).root,
      // When git fails here it also fails to tell the changes, and somebody hears of that.
      paths: await Effect.runPromise(Effect.orElseSucceed(findHidden(repository), () => []))
    }))
    const folders = isInsideFolder(root, commonFolder) ? [root] : [root, commonFolder]
    const turns = [...folders.map(followTree), hidden]
    // Nothing is kept ready: whoever is slow gets fewer turns.
    return Stream.mergeAll<unknown, never, never>(turns, {
      concurrency: "unbounded",
      bufferSize: 1
    })
  }

  const followFrom = (
    folder: string,
    find: Effect.Effect<Repository | null, GitError>
  ): Stream.Stream<Repository | null, GitError> =>
    Stream.unwrap(
      Effect.gen(function* () {
        const places = foldersAbove(folder).map((above) => join(above, ".git"))
        const before = yield* readPlaces(places)
        const repository = yield* find
        const turns = repository ? turnsIn(repository) : turnsWithout(places)
        return turns.pipe(
          Stream.takeWhileEffect(() => Effect.map(readPlaces(places), (now) => now === before)),
          Stream.as(repository),
          // The folder itself may have gone, and come back later with another repository.
          Stream.concat(
            Stream.suspend(() =>
              followFrom(
                folder,
                Effect.orElseSucceed(find, () => null)
              )
            )
          )
        )
      })
    )
  return (folder) => followFrom(folder, findRepository(runGit, folder))
}

/** Without them git takes nothing for a repository. */
const PARTS = ["HEAD", "objects", "refs"]

/** Until one is made, also around the folder. */
const turnsWithout = (places: readonly string[]): Stream.Stream<unknown> =>
  followPlaces(async () => ({
    root: parse(places[0]!).root,
    paths: places.flatMap((place) => PARTS.map((name) => join(place, name)))
  }))

function foldersAbove(folder: string): readonly string[] {
  const parent = dirname(folder)
  return parent === folder ? [folder] : [folder, ...foldersAbove(parent)]
}

/** Tells a repository from the next one at the same place, and from one that is only being made. */
const readPlaces = (places: readonly string[]): Effect.Effect<string> =>
  Effect.promise(async () => {
    const states = places.map(async (place) => {
      const ino = await stat(place).then(
        (found) => found.ino,
        () => 0
      )
      return [ino, ...PARTS.map((name) => existsSync(join(place, name)))].join()
    })
    return (await Promise.all(states)).join("\n")
  })
