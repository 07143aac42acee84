import { randomBytes } from "node:crypto"
import { once } from "node:events"
import { createServer, type Server, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"
import { backToApp, browserPage, showPage } from "../../browser-pages/browserPage.ts"
import { toConnectorCallback } from "../../browser-pages/toConnectorCallback.ts"

interface Visit {
  readonly title: string
  /** What the person can say yes to, and what follows then. */
  readonly choices: readonly (readonly [label: string, agree: () => void])[]
  /** Of the provider's connector. */
  readonly integrationId: string
  /** Tells how the app is called, and where it goes on. */
  readonly appUrl: string
}

/** Where providers ask people what the service may read, in their own browser and at a plain address. */
export class GitProviderPage {
  /** By the secret part of the page's address. A refusal can be taken back there. */
  readonly #visits = new Map<string, Visit>()
  #server: Promise<Server> | null = null

  /** Gives the page's address. */
  async begin(visit: Visit): Promise<string> {
    this.#server ??= this.#listen()
    const { port } = (await this.#server).address() as AddressInfo
    const key = randomBytes(24).toString("base64url")
    this.#visits.set(key, visit)
    return `http://127.0.0.1:${port}/${key}`
  }

  async #listen(): Promise<Server> {
    const server = createServer(({ url = "" }, response) => this.#answer(url, response))
    server.listen(0, "127.0.0.1")
    await once(server, "listening")
    return server
  }

  #answer(url: string, response: ServerResponse): void {
    const [, key = "", choice] = url.split("/")
    const visit = this.#visits.get(key)
    if (!visit) response.writeHead(404).end()
    else if (choice === undefined) showPage(response, ask(key, visit))
    else {
      const agreed = visit.choices[Number(choice)]
      if (agreed) {
        this.#visits.delete(key)
        agreed[1]()
      }
      showPage(response, backToApp(toConnectorCallback(visit, agreed !== undefined)))
    }
  }
}

const ask = (key: string, { title, choices }: Visit): string =>
  browserPage(
    `<h1>${title}</h1>
${choices.map(([label], index) => `<a href="/${key}/${index}">${label}</a>`).join("\n")}
<a href="/${key}/no">Cancel</a>`
  )
