import { once } from "node:events"
import { createServer, type Server, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"

/**
 * For people's own browsers, which know neither this service's name nor its certificate: so it has a plain
 * address on this machine.
 */
export class PlainDoor {
  readonly #answer: (path: string, response: ServerResponse) => void
  #server: Promise<Server> | null = null

  constructor(answer: (path: string, response: ServerResponse) => void) {
    this.#answer = answer
  }

  /** Gives its address, without a slash at the end. */
  async open(): Promise<string> {
    this.#server ??= this.#listen()
    const { port } = (await this.#server).address() as AddressInfo
    return `http://127.0.0.1:${port}`
  }

  async #listen(): Promise<Server> {
    const server = createServer(({ url = "" }, response) => this.#answer(url, response))
    server.listen(0, "127.0.0.1")
    await once(server, "listening")
    return server
  }
}
