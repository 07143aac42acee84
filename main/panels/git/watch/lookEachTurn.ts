import { Effect, Stream } from "effect"
import type { GitError } from "#shared/desktop/modules/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("git")

/**
 * Looks again at each turn. A failure counts only as long as there is nothing to show: after it a page would
 * keep what it has and ask no more, and the next look may do better.
 */
export const lookEachTurn =
  <Turn, Seen>(look: (turn: Turn) => Effect.Effect<Seen, GitError>) =>
  (turns: Stream.Stream<Turn, GitError>): Stream.Stream<Seen, GitError> =>
    Stream.suspend(() => {
      let hasSeen = false
      const lookOnce = Effect.fnUntraced(
        function* (turn: Turn) {
          const seen = yield* look(turn)
          hasSeen = true
          return [seen]
        },
        Effect.catchIf(
          () => hasSeen,
          ({ code }) => {
            logger.warn("Git does not tell for the moment", { code })
            return Effect.succeed([])
          }
        )
      )
      return Stream.flattenIterable(Stream.mapEffect(turns, lookOnce))
    })
