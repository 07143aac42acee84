import { randomBytes } from "node:crypto"
import { once } from "node:events"
import { createServer, type Server, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"
import { backToApp, browserPage, showPage, toAppScheme } from "../browser-pages/browserPage.ts"
import { firstPeople } from "../people/People.ts"
import type { Logins } from "./Logins.ts"
import { Refusal } from "./Refusal.ts"

/** What a flow has to know for the way to a provider and back. */
export interface Visit {
  /** Where the client wants the browser to come back. */
  readonly returnTo: string
  /** Half of what is exchanged for the session; the client alone knows it. */
  readonly initCode: string | null
}

export const readVisit = (query: URLSearchParams): Visit => ({
  returnTo: query.get("return_to") ?? "",
  initCode: query.has("return_session_token_exchange_code")
    ? randomBytes(24).toString("base64url")
    : null
})

/** The code is told with a new flow, and never again. */
export const withInitCode = <Flow extends object>(flow: Flow, { initCode }: Visit): Flow => ({
  ...flow,
  ...(initCode && { session_token_exchange_code: initCode })
})

/**
 * The page of another company that vouches for people. People open it in a browser of their own, which
 * knows neither this service's name nor its certificate: so it has a plain address on this machine.
 */
export class ProviderPage {
  readonly #logins: Logins
  /** By the secret part of the page's address. */
  readonly #visits = new Map<string, Visit>()
  /** By both halves, who has signed in. */
  readonly #signedIn = new Map<string, string>()
  #server: Promise<Server> | null = null

  constructor(logins: Logins) {
    this.#logins = logins
  }

  /** Gives the refusal that leads a client there. */
  async begin({ returnTo, initCode }: Visit): Promise<Refusal> {
    this.#server ??= this.#listen()
    const { port } = (await this.#server).address() as AddressInfo
    const key = randomBytes(24).toString("base64url")
    this.#visits.set(key, { returnTo, initCode })
    return Refusal.error(422, "browser_location_change_required", {
      redirect_browser_to: `http://127.0.0.1:${port}/${key}`
    })
  }

  /** Who signed in, once. */
  exchange(initCode: string | null, returnCode: string | null): string | null {
    const halves = `${initCode} ${returnCode}`
    const personId = this.#signedIn.get(halves) ?? null
    this.#signedIn.delete(halves)
    return personId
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
    else if (choice === undefined) showPage(response, choosePerson(key))
    else {
      this.#visits.delete(key)
      const person = firstPeople[Number(choice)]
      const login = person && this.#logins.ofPerson(person.id)
      showPage(response, backToApp(this.#wayBack(visit, login?.personId ?? null)))
    }
  }

  #wayBack({ returnTo, initCode }: Visit, personId: string | null): string {
    const query = URL.parse(returnTo)?.searchParams
    const scheme = toAppScheme(query?.get("scheme"))
    const answer = new URLSearchParams({ state: query?.get("state") ?? "" })
    if (personId) {
      const code = randomBytes(24).toString("base64url")
      this.#signedIn.set(`${initCode} ${code}`, personId)
      answer.set("code", code)
    } else answer.set("error", "access_denied")
    return `${scheme}://auth?${answer.toString()}`
  }
}

const choosePerson = (key: string): string =>
  browserPage(
    `<h1>Who are you?</h1>
${firstPeople.map(({ name }, index) => `<a href="/${key}/${index}">Continue as ${name}</a>`).join("\n")}
<a href="/${key}/nobody">Cancel</a>`
  )
