/*
 * Turns the listeners of a terminal service into streams. Running a stream subscribes, and its
 * end, by completion, failure or interruption, calls the stop function that the subscription
 * returned.
 */
import { Effect, Queue, Stream } from "effect"
import type { PrefillRejection, TerminalOutputItem } from "#shared/desktop/modules/index.ts"
import type { TerminalService } from "./TerminalService.ts"

/** A terminal's output from now on. The first item says that nothing is missed any more. */
export const terminalOutput = (
  service: Pick<TerminalService, "onOutput">,
  instanceId: string
): Stream.Stream<TerminalOutputItem> =>
  Stream.callback((queue) =>
    Effect.acquireRelease(
      Effect.sync(() => {
        // Each stream counts for itself from 0, and only the events of its own terminal.
        let sequence = 0
        const stop = service.onOutput((from, event) => {
          if (from === instanceId)
            Queue.offerUnsafe(queue, { event: { sequence: sequence++, event } })
        }, instanceId)
        // Comes after the subscription and in the same synchronous step, so no event can slip
        // through between the two.
        Queue.offerUnsafe(queue, { snapshot: null })
        return stop
      }),
      (stop) => Effect.sync(stop)
    )
  )

export const prefillRejections = (
  service: Pick<TerminalService, "onPrefillRejected">,
  instanceId: string
): Stream.Stream<PrefillRejection> =>
  Stream.callback((queue) =>
    Effect.acquireRelease(
      Effect.sync(() =>
        service.onPrefillRejected((rejection) => Queue.offerUnsafe(queue, rejection), instanceId)
      ),
      (stop) => Effect.sync(stop)
    )
  )
