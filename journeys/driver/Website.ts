import { createServer, type IncomingMessage, type Server } from "node:http"
import type { AddressInfo } from "node:net"

/** What a page has in its body, by the address that was asked for. */
export type AnswerVisitor = (
  url: URL,
  request: IncomingMessage
) => {
  readonly title: string
  readonly body: string
  readonly headers?: Readonly<Record<string, string>>
}

/** A website on this machine. The app's browser is not the test's: what it does shows here, and in titles. */
export class Website {
  readonly #server: Server

  static async open(answer: AnswerVisitor): Promise<Website> {
    const server = createServer((request, response) => {
      const { title, body, headers } = answer(new URL(request.url ?? "/", "http://a"), request)
      response.writeHead(200, { "content-type": "text/html; charset=utf-8", ...headers })
      response.end(`<!doctype html><title>${title}</title><body style="margin: 0">${body}`)
    })
    await new Promise<void>((resolve) => server.listen(0, resolve))
    return new Website(server)
  }

  private constructor(server: Server) {
    this.#server = server
  }

  get address(): string {
    return `http://localhost:${(this.#server.address() as AddressInfo).port}/`
  }

  close(): void {
    this.#server.close()
    this.#server.closeAllConnections()
  }
}
