/*
 * Keeps track of a page's frames and their current documents by listening to protocol events. Each
 * session given to `follow` feeds the same two collections, so a frame with its own session still
 * finds its parent from another. A navigation replaces the frame's `ShellFrame` and destroys the
 * old one with its descendants. Once the shell's script world exists in a document, its context id
 * is tied to that frame, and reports arriving through the binding are passed on with the frame
 * they came from.
 */
import type { ProtocolSession } from "../browser/Protocol.ts"
import type { Report } from "../in-page/messages.ts"
import type { Addresses } from "../server/Addresses.ts"
import { shellWorld } from "./prepareTarget.ts"
import { readReport } from "./readReport.ts"
import { ShellFrame } from "./ShellFrame.ts"

/** The documents of a page that are alive, also those of other sites in its frames. */
export class FrameTable {
  #frames = new Map<string, ShellFrame>()
  /** Also of frames that have no document yet. */
  #frameIds = new Set<string>()
  #addresses: Addresses
  #onReport: (frame: ShellFrame, report: Report) => void

  constructor(addresses: Addresses, onReport: (frame: ShellFrame, report: Report) => void) {
    this.#addresses = addresses
    this.#onReport = onReport
  }

  get(frameId: string | undefined): ShellFrame | null {
    return this.#frames.get(frameId ?? "") ?? null
  }

  /** Those that have a document, the main frame's first. */
  get all(): readonly ShellFrame[] {
    const frames = [...this.#frames.values()]
    return [...frames.filter(({ parent }) => !parent), ...frames.filter(({ parent }) => parent)]
  }

  has(frameId: string): boolean {
    return this.#frameIds.has(frameId)
  }

  /** A frame of another site has a session of its own. */
  follow(session: ProtocolSession): void {
    // Context ids are only meaningful within their session, so each session has its own map.
    const frameOfContext = new Map<number, ShellFrame>()
    session.on("Page.frameAttached", ({ frameId }) => this.#frameIds.add(frameId))
    session.on("Page.frameNavigated", ({ frame }) => {
      this.#frameIds.add(frame.id)
      // This must come before the new document is stored under the same id, or the new one would
      // be destroyed in place of the old.
      this.#remove(frame.id)
      // After a failed load, the address that could not be reached counts, not that of the error
      // page. Otherwise the fragment, which the browser reports apart, is put back.
      const url = frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? "")
      const document = new ShellFrame({
        frameId: frame.id,
        loaderId: frame.loaderId,
        url: this.#addresses.fromPage(url),
        origin: this.#addresses.fromPage(frame.securityOrigin),
        parent: this.get(frame.parentId),
        isErrorPage: frame.unreachableUrl !== undefined
      })
      this.#frames.set(frame.id, document)
    })
    session.on("Page.navigatedWithinDocument", ({ frameId, url }) => {
      // A move within the document, such as to another fragment, keeps the `ShellFrame` and its
      // script world; only the address changes.
      const frame = this.get(frameId)
      if (frame) frame.url = this.#addresses.fromPage(url)
    })
    session.on("Page.frameDetached", ({ frameId, reason }) => {
      // A frame that moves to another process stays the same frame.
      if (reason !== "remove") return
      this.#frameIds.delete(frameId)
      this.#remove(frameId)
    })
    session.on("Runtime.executionContextCreated", ({ context: { id, name, auxData } }) => {
      const frame = this.get((auxData as { readonly frameId?: string }).frameId)
      // The page's own world and those of others announce themselves here too, and must not be
      // taken for the shell's.
      if (name !== shellWorld || !frame) return
      frameOfContext.set(id, frame)
      frame.enterShellWorld(session, id)
    })
    session.on("Runtime.executionContextsCleared", () => frameOfContext.clear())
    session.on("Runtime.executionContextDestroyed", ({ executionContextId }) => {
      frameOfContext.delete(executionContextId)
    })
    session.on("Runtime.bindingCalled", ({ executionContextId, payload }) => {
      const frame = frameOfContext.get(executionContextId)
      const report = readReport(payload)
      // The context of a replaced document can still be in the map, so a late report is dropped if
      // its frame is destroyed.
      if (report && frame && !frame.isDestroyed()) this.#onReport(frame, report)
    })
  }

  clear(): void {
    for (const frame of this.#frames.values()) frame.destroy()
    this.#frames.clear()
    this.#frameIds.clear()
  }

  /** With the frames inside it. */
  #remove(frameId: string): void {
    const frame = this.#frames.get(frameId)
    if (!frame) return
    this.#frames.delete(frameId)
    frame.destroy()
    // Children point to the parent's object, not its id, so only those of this very document
    // match. Each call deletes its frame before it goes deeper, and a Map allows that during
    // iteration.
    for (const other of this.#frames.values()) {
      if (other.parent === frame) this.#remove(other.frameId)
    }
  }
}
