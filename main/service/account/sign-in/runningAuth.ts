import { Effect } from "effect"
import { getResolvedDesktopConfig } from "../getResolvedDesktopConfig.ts"
import type { IdToken, IdTokenRequest } from "./oidc/OidcSignIn.ts"
import type { Reconciliation } from "./session/makeSessions.ts"
import type { DesktopAuthSession } from "./state/DesktopAuthState.ts"

/** What requests to the service are sent with. */
export interface WendleBearer {
  readonly token: string | null
  /** Tells the issuer's tokens apart; null for all others. */
  readonly revision: number | null
}

interface RunningAuth {
  readonly getSessionUnsafe: () => DesktopAuthSession | null
  /** Waits until it is known whether somebody is signed in. */
  readonly isRestored: Effect.Effect<void>
  readonly resolveOidcIdToken: (request: IdTokenRequest) => Effect.Effect<IdToken | null>
  readonly reconcileSession: Effect.Effect<Reconciliation>
  readonly handleCallback: (url: URL) => Effect.Effect<void>
}

/** The sign-in of this process, for code that is no service itself. */
let running: RunningAuth | null = null

export const runAuth = (auth: RunningAuth) =>
  Effect.acquireRelease(
    Effect.sync(() => {
      running = auth
    }),
    () =>
      Effect.sync(() => {
        running = null
      })
  )

export const getCurrentAuthSession = (): DesktopAuthSession | null =>
  running?.getSessionUnsafe() ?? null

/** Whether somebody may see the app's pages. */
export const hasAuthSession = (): boolean => getCurrentAuthSession() !== null

/** Finishes a sign-in that went on in the user's browser. */
export function handleAuthCallback(url: URL): void {
  if (running) Effect.runFork(running.handleCallback(url))
}

/** The token of whoever is signed in. One of an issuer is good for `minimumValidityMs` still. */
export async function resolveWendleBearer(
  request: IdTokenRequest = { minimumValidityMs: 30_000 }
): Promise<WendleBearer> {
  if (!running) return { token: null, revision: null }
  if (!running.getSessionUnsafe()) await Effect.runPromise(running.isRestored)
  const session = running.getSessionUnsafe()
  if (session?.method !== "oidc") return { token: session?.token ?? null, revision: null }
  const found = await Effect.runPromise(running.resolveOidcIdToken(request))
  // Without a token the service would say that the session has ended, which it has not.
  if (!found) throw new TypeError("The issuer is out of reach")
  return { token: found.idToken, revision: found.revision }
}

/** A check says in a moment whether the session has ended; more of them in a row would say no more. */
const CHECK_REST_MS = 10_000
let lastCheckAt = -CHECK_REST_MS

/** The service has refused a request with this token. */
export function noticeUnauthorized(token: string): void {
  const session = running?.getSessionUnsafe()
  // An older session's answer may come late.
  if (!session || (session.method === "ory" && session.token !== token)) return
  if (performance.now() - lastCheckAt < CHECK_REST_MS) return
  void reconcileAuthSession()
}

/** Whether what the caller shows of the account holds no longer. */
export async function reconcileAuthSession(): Promise<boolean> {
  if (!running) return false
  lastCheckAt = performance.now()
  const { wendleURL } = getResolvedDesktopConfig()
  const answer = await Effect.runPromise(running.reconcileSession)
  if (answer === "ready") return getResolvedDesktopConfig().wendleURL !== wendleURL
  return answer === "session_invalid" || answer === "superseded"
}
