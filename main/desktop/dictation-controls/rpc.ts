/*
 * Turns what dictation offers into a stream of transcripts and a way to copy one. Both calls read
 * the same stream of offers: the first follows it, the second takes one value from it and sends
 * its command through that.
 */
import { Effect, Option, Stream } from "effect"
import { isTranscribed, type RecentDictation } from "#shared/desktop/dictation/index.ts"
import { DictationHistoryRpcs } from "#shared/desktop/dictation/rpc.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { DictationControls } from "./DictationControls.ts"

/** What the main window may know of dictation. */
export const dictationHistoryRpcs = DictationHistoryRpcs.toLayer(
  Effect.gen(function* () {
    const { offered } = yield* DictationControls
    const transcripts = offered.pipe(
      Stream.map((offer) => offer?.snapshot.recent ?? none),
      // Most changes are those of the overlay.
      Stream.changesWith((one, other) => one === other),
      Stream.map((entries) => entries.flatMap((entry) => (isTranscribed(entry) ? entry : [])))
    )
    return DictationHistoryRpcs.of({
      "dictation.transcripts": () => Subscription.fromValues(transcripts),
      "dictation.copy": ({ id }) =>
        Effect.map(Stream.runHead(offered), (offer) =>
          Option.getOrNull(offer)?.run({ _tag: "Copy", entryId: id })
        )
    })
  })
)

/**
 * One shared array, so that the identity comparison sees no change from one missing offer to the
 * next.
 */
const none: readonly RecentDictation[] = []
