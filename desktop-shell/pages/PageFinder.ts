import type { MarkedText } from "../in-page/findText.ts"
import findText from "../in-page/findText.ts?script"
import type { FoundInPage, PageSearch } from "../interface/Page.ts"
import { withinTime } from "../withinTime.ts"
import { ignore } from "./PageTargets.ts"
import type { ShellFrame } from "./ShellFrame.ts"
import type { ShellPage } from "./ShellPage.ts"

/** A frame that hangs is searched without an answer. */
const frameLimitMs = 3000
const nothing: FoundInPage = { activeMatchOrdinal: 0, matches: 0 }

/** Searches a page and all frames in it. The browser's own search needs a window. */
export class PageFinder {
  readonly #page: ShellPage
  readonly #tell: (found: FoundInPage) => void
  /** The last text that somebody has asked for. */
  #wanted = ""
  #text = ""
  #ordinal = 0
  #done: Promise<void> = Promise.resolve()

  constructor(page: ShellPage, tell: (found: FoundInPage) => void) {
    this.#page = page
    this.#tell = tell
  }

  find(search: PageSearch): void {
    this.#wanted = search.text
    this.#done = this.#findAfter(this.#done, search)
  }

  stop(): void {
    this.#wanted = ""
    this.#done = this.#clearAfter(this.#done)
  }

  async #findAfter(before: Promise<void>, { text, isBackwards = false }: PageSearch) {
    await before
    // Who types on waits for the last text only.
    if (text !== this.#wanted) return
    this.#tell(text === "" ? await this.#clear() : await this.#find(text, isBackwards))
  }

  async #clearAfter(before: Promise<void>): Promise<void> {
    await before
    if (this.#wanted === "") await this.#clear()
  }

  async #clear(): Promise<FoundInPage> {
    this.#text = ""
    await Promise.all(this.#page.frames.map((frame) => mark(frame, "")))
    return nothing
  }

  /** Looks anew each time, since pages change. */
  async #find(text: string, isBackwards: boolean): Promise<FoundInPage> {
    const { frames } = this.#page
    const marked = await Promise.all(frames.map((frame) => mark(frame, text)))
    const matches = marked.reduce((sum, { count }) => sum + count, 0)
    const step = isBackwards ? -1 : 1
    const isNew = text !== this.#text
    const next = isNew ? (marked[0]?.firstInView ?? 0) + 1 : this.#ordinal + step
    this.#text = text
    // Behind the last place comes the first one.
    this.#ordinal = next > matches ? Math.min(1, matches) : next < 1 ? matches : next
    let before = 0
    for (const [place, { count }] of marked.entries()) {
      const index = this.#ordinal - 1 - before
      const isHere = index >= 0 && index < count
      frames[place]
        ?.evaluateInShellWorld(`globalThis.showFound?.(${isHere ? index : null})`)
        .catch(ignore)
      before += count
    }
    return { activeMatchOrdinal: this.#ordinal, matches }
  }
}

async function mark(frame: ShellFrame, text: string): Promise<MarkedText> {
  const expression = `(() => {\n${findText}\nreturn script(${JSON.stringify(text)})\n})()`
  try {
    return (await withinTime(frame.evaluateInShellWorld(expression), frameLimitMs)) as MarkedText
  } catch {
    // It has gone, or shows no text.
    return { count: 0, firstInView: 0 }
  }
}
