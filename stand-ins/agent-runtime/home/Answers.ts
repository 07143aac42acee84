import type { HomeDatabase } from "./HomeDatabase.ts"

/**
 * Answers to requests that may come again because their answer was lost. The work is done once for each
 * key, over a restart too. A refusal is not remembered.
 */
export class Answers {
  readonly #database: HomeDatabase
  /** Of what leaves no trace on the disk. */
  readonly #unstored = new Map<string, unknown>()
  readonly #running = new Map<string, Promise<unknown>>()

  constructor(database: HomeDatabase) {
    this.#database = database
  }

  read(key: string): unknown {
    const row = this.#database.get("SELECT value FROM answer WHERE key = ?", key)
    return row ? JSON.parse(String(row["value"])) : this.#unstored.get(key)
  }

  write(key: string, answer: unknown, isStored = true): void {
    if (!isStored) this.#unstored.set(key, answer)
    else {
      const sql = "INSERT OR REPLACE INTO answer VALUES (?, ?)"
      this.#database.run(sql, key, JSON.stringify(answer))
    }
  }

  /** The work and its answer are stored together, or not at all. */
  once<Answer extends object>(key: string, work: () => Answer): Answer {
    return this.#database.atOnce(() => {
      const known = this.read(key)
      if (known !== undefined) return known as Answer
      const answer = work()
      this.write(key, answer)
      return answer
    })
  }

  /** Work that takes a while: a second request with its key waits for the first one. */
  async together<Answer>(key: string, work: () => Promise<Answer>): Promise<Answer> {
    const running = this.#running.get(key) ?? work().finally(() => this.#running.delete(key))
    this.#running.set(key, running)
    return (await running) as Answer
  }
}
