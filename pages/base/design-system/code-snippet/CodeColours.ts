import type { CodeChange, ColouredLines, LineColours } from "#shared/helpers/code-colours/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

/** Lines are kept in pages: who writes the last line draws only the last page again. */
export const LINES_ON_A_PAGE = 50
export type ColourPages = readonly (readonly LineColours[])[]

/** The colours of one block of code, as the worker finds them. */
export class CodeColours {
  readonly #language: string
  readonly #listeners = new Listeners()
  #pages: ColourPages = []
  /** What the worker has of the code. */
  #sent = ""
  #block = 0

  constructor(language: string) {
    this.#language = language
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getPages = (): ColourPages => this.#pages

  /** The code as it is now. Only what is new goes to the worker. */
  read(code: string): void {
    if (!code.startsWith(this.#sent)) this.close()
    if (code === this.#sent) return
    this.#block ||= openBlock(this.#take)
    send({ block: this.#block, language: this.#language, added: code.slice(this.#sent.length) })
    this.#sent = code
  }

  close(): void {
    if (this.#block) closeBlock(this.#block)
    this.#block = 0
    this.#sent = ""
    this.#pages = []
  }

  readonly #take = ({ firstLine, lines }: ColouredLines): void => {
    const firstPage = Math.floor(firstLine / LINES_ON_A_PAGE)
    const kept = this.#pages[firstPage]?.slice(0, firstLine % LINES_ON_A_PAGE) ?? []
    const changed = [...kept, ...lines]
    const pages = this.#pages.slice(0, firstPage)
    for (let line = 0; line < changed.length; line += LINES_ON_A_PAGE) {
      pages.push(changed.slice(line, line + LINES_ON_A_PAGE))
    }
    this.#pages = pages
    this.#listeners.tell()
  }
}

type Take = (coloured: ColouredLines) => void

const openBlocks = new Map<number, Take>()
let lastBlock = 0
let worker: Worker | undefined

function openBlock(take: Take): number {
  openBlocks.set(++lastBlock, take)
  return lastBlock
}

function closeBlock(block: number): void {
  openBlocks.delete(block)
  send({ block, isGone: true })
}

/** One worker for the whole page, from the first code on. */
function send(change: CodeChange): void {
  worker ??= startWorker()
  worker.postMessage(change, [])
}

function startWorker(): Worker {
  const started = new Worker(
    new URL("../../../../workers/code-colours/start.ts", import.meta.url),
    {
      type: "module"
    }
  )
  started.addEventListener("message", ({ data }: MessageEvent<ColouredLines>) => {
    openBlocks.get(data.block)?.(data)
  })
  return started
}
