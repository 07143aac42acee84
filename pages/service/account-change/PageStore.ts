import { useSyncExternalStore } from "react"
import { keepForAccount } from "./accountChange.ts"

export interface PageStoreOptions {
  /** For what is no one's, such as the width of a panel. */
  readonly outlivesAccount?: boolean
}

/** Holds a value for the whole page until it is closed. The next account begins with the first one again. */
export class PageStore<Value> {
  #value: Value
  readonly #listeners = new Set<() => void>()

  constructor(value: Value, { outlivesAccount = false }: PageStoreOptions = {}) {
    this.#value = value
    if (!outlivesAccount) keepForAccount({ reset: () => this.set(value) })
  }

  readonly get = (): Value => this.#value

  readonly set = (value: Value): void => {
    if (value === this.#value) return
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
