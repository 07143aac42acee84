import { randomUUID } from "node:crypto"
import type { ServeHost } from "../interface/Session.ts"
import { ignore, type PageTarget } from "../pages/PageTargets.ts"
import { Addresses } from "../server/Addresses.ts"
import { ProfileSession } from "../session/ProfileSession.ts"
import { ChannelTable } from "../wire/ChannelTable.ts"

/** Fonts load only for what has been laid out. */
const waitForFonts = "document.body.offsetHeight, document.fonts.ready.then(() => {})"

/**
 * Prints in a browser of its own, without a window: a long page takes it seconds, in which the app's pages
 * would stand still. It runs only as long as there is something to print.
 */
export class Printer {
  readonly #session: ProfileSession
  readonly #origin: string
  /** They take turns, since they share an address. */
  #last: Promise<unknown> = Promise.resolve()

  constructor(folder: string, domain: string) {
    this.#session = new ProfileSession(new Addresses(domain), new ChannelTable(), {
      folder,
      isHeadless: true,
      switches: new Map()
    })
    this.#origin = `https://paper.${domain}`
  }

  /** A PDF in base64 of what `answer` gives at "/". */
  print(answer: ServeHost, signal?: AbortSignal): Promise<string> {
    const printing = this.#last.then(() => this.#printNow(answer, signal))
    this.#last = printing.catch(ignore)
    return printing
  }

  close(): Promise<void> {
    return this.#session.close()
  }

  async #printNow(answer: ServeHost, signal?: AbortSignal): Promise<string> {
    signal?.throwIfAborted()
    // Whatever still waits for the browser then fails.
    const stop = () => void this.#session.rest()
    signal?.addEventListener("abort", stop)
    this.#session.serve(this.#origin, answer)
    try {
      const { session } = await this.#openPage()
      await session.send("Runtime.evaluate", { expression: waitForFonts, awaitPromise: true })
      const { data } = await session.send("Page.printToPDF", {
        printBackground: true,
        preferCSSPageSize: true,
        generateTaggedPDF: true,
        generateDocumentOutline: true
      })
      return data
    } finally {
      signal?.removeEventListener("abort", stop)
      this.#session.serve(this.#origin, () => new Response(null, { status: 404 }))
      await this.#session.rest()
    }
  }

  async #openPage(): Promise<PageTarget> {
    const { process } = await this.#session.browser()
    const hasEnded = process.exited.then(() => {
      throw new Error("The printing browser has ended")
    })
    const page = new Promise<PageTarget>((resolve, reject) => {
      this.#session.openWindow(`about:blank#${randomUUID()}`, resolve).catch(reject)
    })
    return await Promise.race([hasEnded, page.then((page) => this.#load(page))])
  }

  async #load(page: PageTarget): Promise<PageTarget> {
    const { session } = page
    // One page is all that this browser has.
    session.on("Inspector.targetCrashed", () => void this.#session.rest())
    await Promise.all([session.send("Page.enable"), session.send("Inspector.enable")])
    const isLoaded = new Promise((resolve) => session.on("Page.loadEventFired", resolve))
    await session.send("Page.navigate", { url: this.#origin })
    await isLoaded
    return page
  }
}
