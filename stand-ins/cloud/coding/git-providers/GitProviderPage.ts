import { randomBytes } from "node:crypto"
import type { ServerResponse } from "node:http"
import { backToApp, browserPage, showPage } from "../../browser-pages/browserPage.ts"
import { PlainDoor } from "../../browser-pages/PlainDoor.ts"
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

/** Where providers ask people what the service may read. */
export class GitProviderPage {
  /** By the secret part of the page's address. A refusal can be taken back there. */
  readonly #visits = new Map<string, Visit>()
  readonly #door = new PlainDoor((path, response) => this.#answer(path, response))

  /** Gives the page's address. */
  async begin(visit: Visit): Promise<string> {
    const address = await this.#door.open()
    const key = randomBytes(24).toString("base64url")
    this.#visits.set(key, visit)
    return `${address}/${key}`
  }

  #answer(path: string, response: ServerResponse): void {
    const [, key = "", choice] = path.split("/")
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
