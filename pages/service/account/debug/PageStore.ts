/*
 * Keeps one value outside React and rerenders the components that read it when `set` replaces it.
 * Replace objects instead of mutating them: React compares snapshots by identity.
 */
import { useSyncExternalStore } from "react"

/** Holds what somebody tries out, until the page is closed. */
export class PageStore<Value> {
  #value: Value
  readonly #listeners = new Set<() => void>()

  constructor(value: Value) {
    this.#value = value
  }

  /**
   * An arrow field, like its neighbours, so it still works when detached from the store.
   */
  readonly get = (): Value => this.#value

  readonly set = (value: Value): void => {
    this.#value = value
    for (const listener of this.#listeners) listener()
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }
}

export const usePageStore = <Value>({ subscribe, get }: PageStore<Value>): Value =>
  useSyncExternalStore(subscribe, get)
