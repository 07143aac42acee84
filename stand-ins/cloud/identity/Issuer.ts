/*
 * Runs an OpenID Connect provider inside the service, with a page where one of the first people is
 * chosen by a link instead of a password. The provider sends the browser to that page, the choice
 * is finished as login and consent together, and the provider then issues tokens. Each instance
 * makes its own key pair: the private half signs id tokens in the provider, the public half checks
 * them when they come back as bearer tokens.
 */
import {
  createPublicKey,
  generateKeyPairSync,
  randomBytes,
  verify,
  type KeyObject
} from "node:crypto"
import type { IncomingMessage, ServerResponse } from "node:http"
import { Provider } from "oidc-provider"
import { firstPeople } from "../people/People.ts"
import type { Logins } from "./Logins.ts"
import { issuerPath, oidcSettingsAt } from "./oidcSettings.ts"

export interface IssuerOptions {
  /** How long an id token is good. */
  readonly idTokenSeconds: number
  /** The server whose people sign in there. */
  readonly host: string
}

/** Signs people in through the browser, as the issuer of a company does. It is there for tests. */
export class Issuer {
  readonly settings: ReturnType<typeof oidcSettingsAt>
  readonly #provider: Provider
  readonly #answer: (request: IncomingMessage, response: ServerResponse) => Promise<void>
  readonly #key: KeyObject

  constructor(logins: Logins, { idTokenSeconds, host }: IssuerOptions) {
    this.settings = oidcSettingsAt(host)
    // A fresh pair for each issuer, so id tokens of an earlier one no longer verify.
    const { privateKey } = generateKeyPairSync("rsa", { modulusLength: 2048 })
    this.#key = createPublicKey(privateKey)
    this.#provider = new Provider(this.settings.issuer, {
      clients: [
        {
          client_id: this.settings.clientId,
          application_type: "native",
          token_endpoint_auth_method: "none",
          // Any port of this machine will do.
          redirect_uris: ["http://127.0.0.1/callback"],
          grant_types: ["authorization_code", "refresh_token"],
          response_types: ["code"]
        }
      ],
      jwks: { keys: [{ ...privateKey.export({ format: "jwk" }), use: "sig", alg: "RS256" }] },
      pkce: { required: () => true },
      features: { devInteractions: { enabled: false }, revocation: { enabled: true } },
      interactions: {
        url: (_: unknown, { uid }: { uid: string }) => `${issuerPath}/people/${uid}`
      },
      claims: { openid: ["sub"], email: ["email"], profile: ["name"] },
      // Otherwise the library gives a refresh token just for the offline_access scope.
      issueRefreshToken: async () => true,
      // One that comes back ends the whole session.
      rotateRefreshToken: true,
      ttl: { IdToken: idTokenSeconds, AccessToken: idTokenSeconds, RefreshToken: 24 * 60 * 60 },
      cookies: { keys: [randomBytes(16).toString("hex")] },
      findAccount: async (_: unknown, accountId: string) => {
        const login = logins.ofPerson(accountId)
        const { email, firstName, lastName } = login ?? {}
        const claims = { sub: accountId, email, name: `${firstName} ${lastName}` }
        // Without a login the account is undefined, and the claims made above go unused.
        return login && { accountId, claims: async () => claims }
      }
    })
    this.#answer = this.#provider.callback()
  }

  async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { url = "" } = request
    // Without a digit this is the page that asks, with one it is the choice: /oidc/people/abc
    // gives undefined, /oidc/people/abc/2 gives "2". One digit reaches the first ten people.
    const choice = /^\/oidc\/people\/[\w-]+(?:\/(\d))?$/.exec(url)
    if (choice) {
      await this.#answerPerson(request, response, choice[1])
      return
    }
    // It is mounted below a path, and has to find that again in its own links.
    Object.assign(request, { originalUrl: url, url: url.slice(issuerPath.length) || "/" })
    await this.#answer(request, response)
  }

  /** Whom an id token of this issuer names, as long as it is good. */
  personOf(token: string): string | null {
    const [head = "", payload = "", signature = ""] = token.split(".")
    // A token without dots leaves the other parts empty and fails here. The payload is parsed
    // after this check, so JSON.parse meets just what this key has signed.
    const isOurs = verify(
      "sha256",
      Buffer.from(`${head}.${payload}`),
      this.#key,
      Buffer.from(signature, "base64url")
    )
    if (!isOurs) return null
    const { sub, exp } = JSON.parse(Buffer.from(payload, "base64url").toString()) as {
      readonly sub: string
      readonly exp: number
    }
    // The expiry counts seconds and the clock milliseconds, so 1700000000 is compared as
    // 1700000000000.
    return exp * 1000 > Date.now() ? sub : null
  }

  async #answerPerson(
    request: IncomingMessage,
    response: ServerResponse,
    choice: string | undefined
  ): Promise<void> {
    const { uid, params } = await this.#provider.interactionDetails(request, response)
    // No choice gives NaN and so no person, as does a digit past the end of the list; both lead to
    // the page with the names.
    const person = firstPeople[Number(choice)]
    if (!person) {
      response
        .writeHead(200, { "content-type": "text/html; charset=utf-8" })
        .end(choosePerson(`${issuerPath}/people/${uid}`))
      return
    }
    // The grant has to be saved first, since the result names it by id. With it the provider need
    // not ask for consent in another round.
    const grant = new this.#provider.Grant({ accountId: person.id, clientId: params.client_id })
    grant.addOIDCScope(params.scope)
    const grantId = await grant.save()
    const result = { login: { accountId: person.id }, consent: { grantId } }
    await this.#provider.interactionFinished(request, response, result)
  }
}

const choosePerson = (path: string): string =>
  `<!doctype html><html lang="en"><meta charset="utf-8"><title>Sign in</title>
<h1>Who are you?</h1>
${firstPeople.map(({ name }, index) => `<p><a href="${path}/${index}">Continue as ${name}</a></p>`).join("\n")}</html>`
