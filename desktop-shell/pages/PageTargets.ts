import type { Protocol, ProtocolSession } from "../browser/Protocol.ts"

export interface PageTarget {
  readonly targetId: string
  readonly session: ProtocolSession
  /** The browser that shows it. */
  readonly protocol: Protocol
}

/** Takes a new page while it waits: what it sends now happens before the first document. */
export type AdoptTarget = (target: PageTarget) => void

/** Workers are nothing to us, so they never have to wait. */
export const autoAttach = {
  autoAttach: true,
  waitForDebuggerOnStart: true,
  flatten: true,
  filter: [{ type: "page" }, { type: "iframe" }]
}

/**
 * New pages of a browser. Those that we asked for are handed over; every other one was opened by a
 * page or by a key of the browser and closes before anybody sees it.
 */
export class PageTargets {
  #protocol: Protocol
  #expected = new Map<string, AdoptTarget>()
  #adopted = new Set<string>()

  constructor(protocol: Protocol) {
    this.#protocol = protocol
    protocol.on("Target.attachedToTarget", ({ sessionId, targetInfo }, parentId) => {
      if (parentId !== undefined) return
      const target = {
        targetId: targetInfo.targetId,
        session: protocol.session(sessionId),
        protocol
      }
      this.#receive(target, targetInfo.url)
      // Also a page that is to close: the call that opened it waits for its start.
      void target.session.send("Runtime.runIfWaitingForDebugger").catch(ignore)
    })
    protocol.on("Target.detachedFromTarget", ({ sessionId }) => protocol.endSession(sessionId))
    protocol.on("Target.targetDestroyed", ({ targetId }) => this.#adopted.delete(targetId))
    void protocol.send("Target.setAutoAttach", autoAttach).catch(ignore)
    const discovery = { discover: true, filter: [{ type: "page" }] }
    void protocol.send("Target.setDiscoverTargets", discovery).catch(ignore)
  }

  /** The next page with this address, which has to be its alone, is ours. */
  expect(url: string, adopt: AdoptTarget): void {
    this.#expected.set(url, adopt)
  }

  /** A page can ask for its document before it is handed over. */
  isOurs(targetId: string, url: string): boolean {
    return this.#adopted.has(targetId) || this.#expected.has(url)
  }

  #receive(target: PageTarget, url: string): void {
    const { targetId } = target
    const adopt = this.#expected.get(url)
    this.#expected.delete(url)
    if (adopt) {
      this.#adopted.add(targetId)
      adopt(target)
    } else void this.#protocol.send("Target.closeTarget", { targetId }).catch(ignore)
  }
}

/** The page or the browser may go at any moment; who has to know hears of it elsewhere. */
export function ignore(): void {}
