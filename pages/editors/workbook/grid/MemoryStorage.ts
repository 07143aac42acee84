/*
 * Keeps the grid's stored values in a map that lasts as long as the instance, behind the
 * asynchronous interface the grid expects. Values aren't serialized, so a stored object that
 * changes later is read back changed.
 */
import type { ILocalStorageService } from "@univerjs/core"

/** The grid would keep what somebody used last in the browser, for the next person to find. */
export class MemoryStorage implements ILocalStorageService {
  readonly #items = new Map<string, unknown>()

  async getItem<Value>(key: string): Promise<Value | null> {
    return (this.#items.get(key) as Value | undefined) ?? null
  }

  async setItem<Value>(key: string, value: Value): Promise<Value> {
    this.#items.set(key, value)
    return value
  }

  async removeItem(key: string): Promise<void> {
    this.#items.delete(key)
  }

  async clear(): Promise<void> {
    this.#items.clear()
  }

  async key(index: number): Promise<string | null> {
    return [...this.#items.keys()][index] ?? null
  }

  async keys(): Promise<string[]> {
    return [...this.#items.keys()]
  }

  readonly iterate: ILocalStorageService["iterate"] = async (iteratee) => {
    // Walks a copy, so the callback may add or remove items. Numbers start at 1, and the first
    // answer other than undefined ends the walk.
    for (const [index, [key, value]] of [...this.#items].entries()) {
      const answer = iteratee(value as never, key, index + 1)
      if (answer !== undefined) return answer
    }
    return undefined as never
  }
}
