import type { Protocol } from "../browser/Protocol.ts"
import { ignore } from "../pages/PageTargets.ts"

/** A server, or a proxy, wants to know who asks for a document. */
export interface PasswordQuestion {
  readonly frameId: string
  readonly origin: string
  readonly isProxy: boolean
  readonly answer: (
    credentials: { readonly username: string; readonly password: string } | null
  ) => void
}

export interface RequestRules {
  /** Asked for every request, and again for every redirect. */
  readonly isRefused: (url: string) => boolean
  /** False when nobody can be asked. */
  readonly askForPassword: (question: PasswordQuestion) => boolean
}

/** Has a browser wait with each request, and with each password, until somebody decides. */
export function watchRequests(
  protocol: Protocol,
  askForPassword: RequestRules["askForPassword"]
): void {
  const everything = { patterns: [{ urlPattern: "*" }], handleAuthRequests: true }
  protocol.send("Fetch.enable", everything).catch(ignore)
  protocol.on("Fetch.authRequired", ({ requestId, frameId, resourceType, authChallenge }) => {
    const answer: PasswordQuestion["answer"] = (credentials) => {
      const authChallengeResponse = credentials
        ? ({ response: "ProvideCredentials", ...credentials } as const)
        : ({ response: "CancelAuth" } as const)
      protocol.send("Fetch.continueWithAuth", { requestId, authChallengeResponse }).catch(ignore)
    }
    const { origin, source } = authChallenge
    const question = { frameId, origin, isProxy: source === "Proxy", answer }
    // A picture of another site must not ask in the name of the page.
    const isAsked = resourceType === "Document" && askForPassword(question)
    if (!isAsked) answer(null)
  })
}
