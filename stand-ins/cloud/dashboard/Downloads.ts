import { randomBytes } from "node:crypto"
import { once } from "node:events"
import { createServer, type Server } from "node:http"
import type { AddressInfo } from "node:net"

/**
 * Files for people to keep. They are fetched by a person's own browser, which knows neither this service's
 * name nor its certificate: so they have plain addresses on this machine, which nobody guesses.
 */
export class Downloads {
  readonly #files = new Map<string, unknown>()
  #server: Promise<Server> | null = null

  /** Gives the address of a new file. */
  async offer(name: string, content: unknown): Promise<string> {
    this.#server ??= this.#listen()
    const { port } = (await this.#server).address() as AddressInfo
    const path = `/${randomBytes(24).toString("base64url")}/${name}`
    this.#files.set(path, content)
    return `http://127.0.0.1:${port}${path}`
  }

  async #listen(): Promise<Server> {
    const server = createServer(({ url = "" }, response) => {
      const headers = {
        "content-type": "application/json",
        "content-disposition": "attachment"
      }
      if (this.#files.has(url)) {
        response.writeHead(200, headers).end(JSON.stringify(this.#files.get(url), null, 2))
      } else response.writeHead(404).end()
    })
    server.listen(0, "127.0.0.1")
    await once(server, "listening")
    return server
  }
}
