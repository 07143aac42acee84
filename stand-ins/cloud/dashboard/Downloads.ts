/*
 * Keeps contents in memory and serves them as indented JSON attachments. An offer stores its
 * content under a random path before it returns the address, and the door hands later requests to
 * the lookup.
 */
import { randomBytes } from "node:crypto"
import type { ServerResponse } from "node:http"
import { PlainDoor } from "../browser-pages/PlainDoor.ts"

/** Files for people to keep, at addresses that nobody guesses. */
export class Downloads {
  readonly #files = new Map<string, unknown>()
  readonly #door = new PlainDoor((path, response) => this.#answer(path, response))

  /** Gives the address of a new file. */
  async offer(name: string, content: unknown): Promise<string> {
    const address = await this.#door.open()
    const path = `/${randomBytes(24).toString("base64url")}/${name}`
    this.#files.set(path, content)
    return address + path
  }

  #answer(path: string, response: ServerResponse): void {
    const headers = {
      "content-type": "application/json",
      "content-disposition": "attachment"
    }
    // Asks for the key and not the value, so that a stored null is still served.
    if (this.#files.has(path)) {
      response.writeHead(200, headers).end(JSON.stringify(this.#files.get(path), null, 2))
    } else response.writeHead(404).end()
  }
}
