import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"

/** Settles once the store has a value that will do. It never fails: another value may still come. */
export function waitFor<Value>(
  store: SubscriptionStore<Value>,
  done: (value: Value) => boolean
): Promise<void> {
  return new Promise((resolve) => {
    let isDone = false
    const check = (): void => {
      const snapshot = store.getSnapshot()
      if (isDone || snapshot.status !== "ready" || !done(snapshot.value)) return
      isDone = true
      stop()
      resolve()
    }
    const stop = store.subscribe(check)
    check()
  })
}
