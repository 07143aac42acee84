import type { PageEntry } from "./describeElement.ts"
import { flow, isFull, toLine } from "./toLine.ts"

const textEntry = {
  role: "text",
  name: "",
  attributes: [],
  node: null,
  isActionable: false
} satisfies Partial<PageEntry>

/**
 * Brings text to where it is read: the first words inside an entry stand on its own line, and all others on
 * lines between the entries.
 */
export class EntryLines {
  readonly #take: (entry: PageEntry) => boolean
  #text = ""
  /** Waits for its first words. */
  #held: PageEntry | null = null
  #isTaken = true

  constructor(take: (entry: PageEntry) => boolean) {
    this.#take = take
  }

  /** False once an entry was not taken: whatever comes now is lost. */
  get areTaken(): boolean {
    return this.#isTaken
  }

  addText(text: string): void {
    if (!isFull(this.#text)) this.#text += flow(text)
  }

  /** Text that comes later stands on another line. */
  breakText(depth: number): void {
    const words = toLine(this.#text)
    this.#text = ""
    if (!words) return
    const suffix = `: ${words}`
    const held = this.#held
    if (held?.suffix === "") {
      this.#held = null
      this.#pass({ ...held, suffix })
      return
    }
    this.#release()
    this.#pass({ ...textEntry, suffix, depth })
  }

  begin(entry: PageEntry): void {
    this.#release()
    this.#held = entry
  }

  /** Whatever comes now stands beside entries of this depth, and not in them. */
  end(depth: number): void {
    if (this.#held && this.#held.depth >= depth) this.#release()
  }

  #release(): void {
    const held = this.#held
    this.#held = null
    if (held) this.#pass(held)
  }

  #pass(entry: PageEntry): void {
    this.#isTaken &&= this.#take(entry)
  }
}
