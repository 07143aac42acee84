import { AsyncLocalStorage } from "node:async_hooks"

const looking = new AsyncLocalStorage<true>()

/** Who changes an entry is told what stands there, also where nothing may be read: the user is asked about it. */
export function lookBeforeChange<Value>(run: () => Promise<Value>): Promise<Value> {
  return looking.run(true, run)
}

export function isLookBeforeChange(): boolean {
  return looking.getStore() === true
}
