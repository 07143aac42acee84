import { logFailure } from "../../../base/telemetry/index.ts"
import { usePanelRootRef } from "../../../panels/dock/index.ts"

/** One pick after the other in each dock: each finds the tabs as the one before has left them. */
class PickQueue {
  /** The latest pick. It never fails. */
  last: Promise<unknown> = Promise.resolve()

  add(pick: () => Promise<unknown>): void {
    this.last = this.last
      .then(pick)
      .catch((error: unknown) => logFailure("An output could not be opened", { error }))
  }
}

const queues = new WeakMap<object, PickQueue>()

export function usePickQueue(): PickQueue {
  const dock = usePanelRootRef()
  const queue = queues.get(dock) ?? new PickQueue()
  queues.set(dock, queue)
  return queue
}
