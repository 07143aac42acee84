/*
 * Wraps Ory's native flows in Effects. Each call builds an API client for the service's present
 * address, sends the request under a deadline and, for flows and their results, parses the answer.
 * Whatever is thrown on the way becomes an `IdentityFailure` that keeps its cause. Some refusals
 * are really steps of a sign-in: `wantsSecondFactor` turns one into an answer, while
 * `readProviderRedirect` and `readExpiry` read the others out of the failure afterwards.
 */
import {
  Configuration,
  FrontendApi,
  isBrowserLocationChangeRequired,
  isResponseError,
  isSelfServiceFlowExpiredError,
  isSessionAal2Required
} from "@ory/client-fetch"
import { Data, Effect } from "effect"
import { resolveServiceURL } from "../../resolveServiceURL.ts"
import { withHeadersDeadline, type Fetch } from "../../service-client/withHeadersDeadline.ts"
import { flowResult, type FlowResult } from "./getVerification.ts"
import { identityFlow, type IdentityFlow } from "./identityFlow.ts"
import { readBody } from "./readBody.ts"

/** `cause` is what the identity service's client threw. */
export class IdentityFailure extends Data.TaggedError("IdentityFailure")<{
  readonly cause: unknown
}> {}

export type IdentityClient = ReturnType<typeof makeIdentityClient>

/**
 * Counts until the response begins; reading its body may take longer.
 */
const ANSWER_DEADLINE_MS = 30_000

/** The identity service's native flows. `fetch` is the session's own. */
export function makeIdentityClient(fetch: Fetch) {
  // The error of a timeout is passed on as it is, since `call` wraps everything that is thrown.
  const send = withHeadersDeadline(fetch, ANSWER_DEADLINE_MS, (cause) => cause)
  // The base of all requests here. Interrupting the Effect aborts `signal`, which goes along in
  // `init`, so a request nobody waits for is ended.
  const call = <Answer>(ask: (api: FrontendApi, init: RequestInit) => Promise<Answer>) =>
    Effect.tryPromise({
      // Its address follows the service's.
      try: (signal) => ask(new FrontendApi(settings(send)), { signal }),
      catch: (cause) => new IdentityFailure({ cause })
    })
  // Parsing happens inside `call`, so an answer of an unexpected shape fails as an
  // `IdentityFailure` too and not as a defect.
  const flow = (ask: (api: FrontendApi, init: RequestInit) => Promise<unknown>) =>
    call(async (api, init): Promise<IdentityFlow> => identityFlow.parse(await ask(api, init)))
  const result = (ask: (api: FrontendApi, init: RequestInit) => Promise<unknown>) =>
    call(async (api, init): Promise<FlowResult> => flowResult.parse(await ask(api, init)))

  return {
    // With `returnTo`, the service also gives a code for the exchange that follows a provider's
    // sign-in. Without it, a plain flow is created.
    createLogin: (returnTo?: string) =>
      flow((api, init) =>
        api.createNativeLoginFlow(
          returnTo ? { returnTo, returnSessionTokenExchangeCode: true } : {},
          init
        )
      ),
    /** Asks for the second factor of a session that has the first. */
    createSecondLogin: (token: string) =>
      flow((api, init) => api.createNativeLoginFlow({ aal: "aal2", xSessionToken: token }, init)),
    createRegistration: (returnTo: string) =>
      flow((api, init) =>
        api.createNativeRegistrationFlow({ returnTo, returnSessionTokenExchangeCode: true }, init)
      ),
    createVerification: flow((api, init) => api.createNativeVerificationFlow({}, init)),
    readLogin: (id: string) => flow((api, init) => api.getLoginFlow({ id }, init)),
    readVerification: (id: string) => flow((api, init) => api.getVerificationFlow({ id }, init)),

    // `token` goes along when a session that has the first factor is to get the second; without
    // one no such field is sent. The cast turns off the check of `body` against Ory's types, so
    // the caller must see that the fields fit the `method`.
    updateLogin: (id: string, body: LoginBody, token?: string) =>
      result((api, init) =>
        api.updateLoginFlow(
          { flow: id, updateLoginFlowBody: body as never, ...(token && { xSessionToken: token }) },
          init
        )
      ),
    updateRegistration: (id: string, body: RegistrationBody) =>
      result((api, init) =>
        api.updateRegistrationFlow({ flow: id, updateRegistrationFlowBody: body as never }, init)
      ),
    // Gives the flow itself, unlike the other updates, which give a `FlowResult`. `body` carries
    // the code the user typed or the address to send one to.
    updateVerification: (id: string, body: { readonly code?: string; readonly email?: string }) =>
      flow((api, init) =>
        api.updateVerificationFlow(
          { flow: id, updateVerificationFlowBody: { method: "code", ...body } },
          init
        )
      ),

    // Both halves are needed: `initCode` comes from creating the flow, `returnToCode` from the
    // link that leads back to the app.
    exchange: (initCode: string, returnToCode: string) =>
      result((api, init) => api.exchangeSessionToken({ initCode, returnToCode }, init)),
    /** Whether the session still wants the second factor. */
    wantsSecondFactor: (token: string) =>
      call((api, init) => api.toSession({ xSessionToken: token }, init)).pipe(
        Effect.as(false),
        Effect.catch((failure) =>
          Effect.flatMap(bodyOf(failure.cause), (body) =>
            isSessionAal2Required(body) ? Effect.succeed(true) : Effect.fail(failure)
          )
        )
      ),
    // Ends the session at the service only; what this machine keeps of it is for the caller to
    // forget.
    signOut: (token: string) =>
      call((api, init) =>
        api.performNativeLogout({ performNativeLogoutBody: { session_token: token } }, init)
      )
  }
}

/**
 * One loose shape for several methods, where only `method` is required.
 */
export interface LoginBody {
  readonly method: string
  readonly identifier?: string
  readonly password?: string
  readonly provider?: string
  readonly csrf_token?: string
}

interface RegistrationBody extends LoginBody {
  readonly traits?: {
    readonly email: string
    readonly name: { readonly first: string; readonly last: string }
  }
}

/** Where the user signs in with a provider, when the service says so. */
export const readProviderRedirect = ({ cause }: IdentityFailure): Effect.Effect<string | null> =>
  Effect.map(bodyOf(cause), (body) =>
    isBrowserLocationChangeRequired(body) ? (body.redirect_browser_to ?? null) : null
  )

/** A flow is over when nobody knows it any more. Gives the id of the one to go on with, if there is one. */
export const readExpiry = ({
  cause
}: IdentityFailure): Effect.Effect<{ readonly nextFlowId: string | null } | null> =>
  Effect.map(bodyOf(cause), (body) => {
    // Null here means that the flow is not known to be over, as after a 400 or a lost connection.
    // That differs from an object whose `nextFlowId` is null: the flow is over and has no
    // successor.
    if (!isResponseError(cause) || ![404, 410].includes(cause.response.status)) return null
    // A 410 whose body names `use_flow_id: "b2"` gives `"b2"`. A 404 with any other body gives
    // null, as `||` also replaces the `false` of the check.
    return { nextFlowId: (isSelfServiceFlowExpiredError(body) && body.use_flow_id) || null }
  })

/** What an answer that is no success says, without using it up. */
const bodyOf = (cause: unknown): Effect.Effect<unknown> =>
  Effect.promise(async () => (isResponseError(cause) ? readBody(cause.response) : null))

/** Native flows refuse cookies. Their secrets follow no redirect. */
const settings = (send: Fetch): Configuration =>
  new Configuration({
    basePath: resolveServiceURL("api/identity").href,
    // `credentials` and `redirect` stand after the spread, so nothing in `init` can replace them,
    // while its method, headers and signal pass through.
    fetchApi: (url: unknown, init?: RequestInit) =>
      send(String(url), { ...init, credentials: "omit", redirect: "manual" })
  })
