import { appendFileSync, existsSync, readFileSync, rmSync, statSync } from "node:fs"
import type { EnvelopeItem } from "./readEnvelope.ts"

/** Then it begins anew: nobody reads that far back. */
const largestFile = 20_000_000

/** What has arrived, in a file that a developer can read. */
export class Reports {
  readonly #path: string
  readonly #ids: Set<string>
  /** Since somebody asked last. */
  #news: EnvelopeItem[] = []

  constructor(path: string) {
    this.#path = path
    const isLarge = (statSync(path, { throwIfNoEntry: false })?.size ?? 0) > largestFile
    if (isLarge) rmSync(path)
    this.#ids = new Set(existsSync(path) ? readFileSync(path, "utf8").split("\n").map(idOf) : [])
  }

  /** What comes again, after an answer that was lost, counts once. */
  take(items: readonly EnvelopeItem[]): void {
    for (const item of items) {
      const line = JSON.stringify(item)
      const id = idOf(line)
      if (id && this.#ids.has(id)) continue
      this.#ids.add(id)
      this.#news.push(item)
      appendFileSync(this.#path, `${line}\n`, { mode: 0o600 })
    }
  }

  takeNews(): readonly EnvelopeItem[] {
    return this.#news.splice(0)
  }
}

/** Empty for items without one. */
const idOf = (line: string): string => /"event_id":"(\w+)"/.exec(line)?.[1] ?? ""
