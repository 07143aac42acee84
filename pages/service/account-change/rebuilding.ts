import { useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { holdAccountWork } from "./accountChange.ts"

let running = 0
const listeners = new Listeners()

/** Whether the page is on its way to another account: nothing of either is to be seen then. */
export const useIsRebuilding = (): boolean =>
  useSyncExternalStore(listeners.subscribe, isRebuilding)

export const isRebuilding = (): boolean => running > 0

/** Marks the page as rebuilding until the work has ended, however it ends. */
export async function whileRebuilding<Result>(work: () => Promise<Result>): Promise<Result> {
  change(1)
  try {
    return await work()
  } finally {
    change(-1)
  }
}

function change(by: 1 | -1): void {
  running += by
  // Before the old pages close, which save what they have.
  holdAccountWork(running > 0)
  listeners.tell()
}
