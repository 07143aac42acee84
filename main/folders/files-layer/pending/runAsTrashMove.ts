import { AsyncLocalStorage } from "node:async_hooks"

const trashMove = new AsyncLocalStorage<true>()

/** What is removed meanwhile goes to the Trash. */
export function runAsTrashMove<Value>(run: () => Promise<Value>): Promise<Value> {
  return trashMove.run(true, run)
}

export function isTrashMove(): boolean {
  return trashMove.getStore() === true
}
