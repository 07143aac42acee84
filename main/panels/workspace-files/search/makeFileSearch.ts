import { Effect, Exit, Queue, RcMap, Stream, SubscriptionRef } from "effect"
import type { ContentSearch, FilesError, NameSearch } from "#shared/desktop/modules/index.ts"
import { followTree } from "../../folder-watch/index.ts"
import { attempt } from "../paths/attempt.ts"
import { listFiles, type ListedFiles } from "./listFiles.ts"
import { searchContent } from "./searchContent.ts"
import { searchNames } from "./searchNames.ts"

/** Each key that somebody types is another search in the same files. */
const KEPT_AFTER_SEARCH = "30 seconds"

/** Finds files by their names, with results that stay current, and by what is in them. */
export const makeFileSearch = Effect.map(
  RcMap.make({ lookup: followFiles, idleTimeToLive: KEPT_AFTER_SEARCH }),
  (files) => ({
    names: (folder: string, text: string): Stream.Stream<NameSearch, FilesError> =>
      Stream.unwrap(RcMap.get(files, folder)).pipe(
        Stream.mapEffect((listed) => attempt((signal) => searchNames(listed, text, signal))),
        Stream.changesWith(isSameSearch),
        // Whoever tries again gets another list.
        Stream.onError(() => RcMap.invalidate(files, folder))
      ),
    /** Ends once all is searched. */
    content: (folder: string, text: string): Stream.Stream<ContentSearch, FilesError> =>
      Stream.callback(
        (found) =>
          Effect.andThen(
            attempt((signal) =>
              searchContent(folder, text, signal, (now) => void Queue.offerUnsafe(found, now))
            ),
            Queue.end(found)
          ),
        { bufferSize: 1, strategy: "sliding" }
      )
  })
)

/** The names of a folder's files, and again whenever some came or went. */
function followFiles(folder: string) {
  return Effect.gen(function* () {
    const latest = yield* SubscriptionRef.make<Exit.Exit<ListedFiles, FilesError> | null>(null)
    yield* followTree(folder).pipe(
      Stream.filter((change) => change === "names"),
      Stream.mapEffect(() => Effect.exit(attempt((signal) => listFiles(folder, signal)))),
      Stream.runForEach((listed) =>
        // What was found stays while the folder is away.
        SubscriptionRef.update(latest, (known) =>
          Exit.isFailure(listed) && known && Exit.isSuccess(known) ? known : listed
        )
      ),
      Effect.forkScoped
    )
    return SubscriptionRef.changes(latest).pipe(
      Stream.filter((listed) => listed !== null),
      Stream.mapEffect((listed) => listed)
    )
  })
}

const isSameSearch = (left: NameSearch, right: NameSearch): boolean =>
  left.truncated === right.truncated &&
  left.isListingTruncated === right.isListingTruncated &&
  left.matches.length === right.matches.length &&
  left.matches.every(({ path }, index) => path === right.matches[index]?.path)
