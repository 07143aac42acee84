import type { ProtocolSession } from "../browser/Protocol.ts"
import type { Frame } from "../interface/Page.ts"
import type { Port } from "../interface/Port.ts"
import type { DocumentWire } from "../wire/DocumentWire.ts"

export interface FrameDocument {
  readonly frameId: string
  readonly loaderId: string
  readonly url: string
  readonly origin: string
  readonly parent: ShellFrame | null
  /** The browser's own page about a load that failed. */
  readonly isErrorPage: boolean
}

export class ShellFrame implements Frame {
  readonly frameId: string
  /** The browser's name for the load that brought the document. */
  readonly loaderId: string
  readonly origin: string
  readonly parent: ShellFrame | null
  readonly isErrorPage: boolean
  url: string
  /** Only documents with a bridge have one. */
  wire: DocumentWire | null = null
  #shellWorld: { readonly session: ProtocolSession; readonly contextId: number } | null = null
  #begin = Promise.withResolvers<void>()
  #isDestroyed = false

  constructor(document: FrameDocument) {
    this.frameId = document.frameId
    this.loaderId = document.loaderId
    this.url = document.url
    this.origin = document.origin
    this.parent = document.parent
    this.isErrorPage = document.isErrorPage
  }

  isDestroyed(): boolean {
    return this.#isDestroyed
  }

  /** The browser tells of a document a moment before our scripts run in it. */
  get hasBegun(): Promise<void> {
    return this.#begin.promise
  }

  post(channel: string, data: unknown, ports: readonly Port[] = []): void {
    if (this.wire) {
      this.wire.post(channel, data, ports)
      return
    }
    for (const port of ports) port.close()
    // A document that goes meanwhile hears no more.
    const message = JSON.stringify([channel, data])
    this.evaluateInShellWorld(`globalThis.postToFrameScripts?.(...${message})`).catch(() => {})
  }

  enterShellWorld(session: ProtocolSession, contextId: number): void {
    this.#shellWorld = { session, contextId }
    this.#begin.resolve()
  }

  /** The value of an expression in the world that the page's scripts cannot reach. */
  async evaluateInShellWorld(expression: string): Promise<unknown> {
    if (!this.#shellWorld) throw new Error("The document has not begun yet")
    const { session, contextId } = this.#shellWorld
    const { result, exceptionDetails } = await session.send("Runtime.evaluate", {
      expression,
      contextId,
      awaitPromise: true,
      returnByValue: true
    })
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description)
    return result.value
  }

  /** The files that an expression in that world gives, by their paths. The user has just asked for them. */
  async findFilesInShellWorld(expression: string): Promise<string[]> {
    if (!this.#shellWorld) throw new Error("The document has not begun yet")
    const { session, contextId } = this.#shellWorld
    const { result: list } = await session.send("Runtime.evaluate", {
      expression,
      contextId,
      awaitPromise: true,
      userGesture: true
    })
    const { objectId = "" } = list
    const { result } = await session.send("Runtime.getProperties", {
      objectId,
      ownProperties: true
    })
    const files = result.filter(({ value }) => value?.className === "File")
    const paths = await Promise.all(
      files.map(({ value }) => session.send("DOM.getFileInfo", { objectId: value!.objectId! }))
    )
    await session.send("Runtime.releaseObject", { objectId })
    return paths.map(({ path }) => path)
  }

  destroy(): void {
    this.#isDestroyed = true
    this.wire?.close()
  }
}
