import { useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { keepForAccount } from "./accountChange.ts"

export interface PageStoreOptions {
  /** For what is no one's, such as the width of a panel. */
  readonly outlivesAccount?: boolean
}

/** Holds a value for the whole page until it is closed. The next account begins with the first one again. */
export class PageStore<Value> {
  #value: Value
  readonly #listeners = new Listeners()

  constructor(value: Value, { outlivesAccount = false }: PageStoreOptions = {}) {
    this.#value = value
    if (!outlivesAccount) keepForAccount({ reset: () => this.set(value) })
  }

  readonly get = (): Value => this.#value

  readonly set = (value: Value): void => {
    if (value === this.#value) return
    this.#value = value
    this.#listeners.tell()
  }

  readonly subscribe = this.#listeners.subscribe
}

export const usePageStore = <Value>({ subscribe, get }: PageStore<Value>): Value =>
  useSyncExternalStore(subscribe, get)
