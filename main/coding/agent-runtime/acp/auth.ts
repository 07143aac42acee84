/*
 * Reads what an agent says about signing in: its status, the ways it offers, and the two answers
 * of a sign-in in the browser. The browser sign-in reports a bad answer as an outcome with a
 * message, while an unreadable status throws. The attemptId from the start answer has to be kept,
 * as the completion is checked against it.
 */
import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { textOrNone, type Meta, type Outcome, type WithMeta } from "./protocol.ts"

const BROWSER_AUTH_DELEGATED_METHOD_ID = "browser-auth-delegated"
const TERMINAL_AUTH_METHOD_TYPE = "terminal"
const LEGACY_TERMINAL_AUTH_META_KEY = "terminal-auth"

const AUTH_STATUS_SCHEMA = z.object({
  authenticated: z.boolean(),
  authState: z.string(),
  signOutAvailable: z.boolean(),
  customDomain: z.string().nullish(),
  /** The agent allows no other one. */
  customDomainLocked: z.boolean().nullish()
})

export function authStatusFromAcp(answer: unknown) {
  const { customDomain, customDomainLocked, ...status } = AUTH_STATUS_SCHEMA.parse(answer)
  // The lock matters only together with a domain: without one, the result is null even if
  // customDomainLocked is set.
  const kind = customDomainLocked ? ("pinned" as const) : ("configured" as const)
  return { ...status, customDomain: customDomain ? { kind, url: customDomain } : null }
}

export interface SignInError {
  readonly type: "sign-in-failed"
  readonly message: string
}
export type SignInOutcome<Value> = Outcome<Value, SignInError>

const refuse = (message: string): SignInOutcome<never> => ({
  ok: false,
  error: { type: "sign-in-failed", message }
})

export function browserAuthDelegatedStartFromAcp(answer: WithMeta): SignInOutcome<{
  readonly attemptId: string
  readonly signInUrl: string
  readonly expiresAt?: string
}> {
  const record = browserAuthOf(answer)
  if (!record) return refuse("Browser sign-in did not return start details.")
  const attemptId = textOrNone(record["attemptId"])
  const signInUrl = textOrNone(record["signInUrl"])
  const expiresAt = textOrNone(record["expiresAt"])
  // An attempt without its id could not be matched later, so it is refused just like one without a
  // URL. A missing expiresAt is no reason to refuse, and its key is left out.
  if (!attemptId || !signInUrl) return refuse("Browser sign-in did not return a sign-in URL.")
  return { ok: true, value: { attemptId, signInUrl, ...(expiresAt && { expiresAt }) } }
}

export function browserAuthDelegatedCompletionFromAcp(
  answer: WithMeta,
  expectedAttemptId: string
): SignInOutcome<undefined> {
  const record = browserAuthOf(answer)
  if (!record) return refuse("Browser sign-in did not return completion details.")
  // Compared before the status, so a completed answer for attempt b does not end attempt a.
  if (textOrNone(record["attemptId"]) !== expectedAttemptId) {
    return refuse("Browser sign-in completed for the wrong attempt.")
  }
  // Any other status, also a missing one, counts as not completed.
  return record["status"] === "completed"
    ? { ok: true, value: undefined }
    : refuse("Browser sign-in did not complete.")
}

/**
 * Missing metadata and a value that is no record both give undefined, so callers need one check
 * for either.
 */
function browserAuthOf({ _meta }: WithMeta): Readonly<Record<string, unknown>> | undefined {
  const record = _meta?.[BROWSER_AUTH_DELEGATED_METHOD_ID]
  return isRecord(record) ? record : undefined
}

export interface AuthMethod extends WithMeta {
  readonly id: string
  readonly type?: string
  readonly args?: readonly string[] | null
  readonly env?: Readonly<Record<string, string>> | null
}

export type AdvertisedAuthMethod =
  | { readonly type: typeof BROWSER_AUTH_DELEGATED_METHOD_ID; readonly methodId: string }
  | ReturnType<typeof terminalAuthMethodFromAcp>

/** The ways to sign in that the app can offer, in the agent's order. */
export const authMethodsFromAcp = (methods: readonly AuthMethod[]): AdvertisedAuthMethod[] =>
  methods.flatMap((method): AdvertisedAuthMethod[] => {
    if (method.type === TERMINAL_AUTH_METHOD_TYPE) return [terminalAuthMethodFromAcp(method)]
    // The id alone is not enough: a method that has this id and also a type is left out, as are
    // other types such as env_var.
    const isDelegated = method.type === undefined && method.id === BROWSER_AUTH_DELEGATED_METHOD_ID
    return isDelegated ? [{ type: BROWSER_AUTH_DELEGATED_METHOD_ID, methodId: method.id }] : []
  })

export function terminalAuthMethodFromAcp(method: AuthMethod) {
  const legacy = getLegacyTerminalAuthMeta(method)
  // Falls back on null as well as on a missing value. Args that are an empty list stay as they are
  // and don't bring in the older ones.
  const env = method.env ?? legacy?.env
  return {
    type: TERMINAL_AUTH_METHOD_TYPE as typeof TERMINAL_AUTH_METHOD_TYPE,
    methodId: method.id,
    command: { args: method.args ?? legacy?.args ?? [], ...(env && { env }) }
  }
}

/** Where older agents say what to run. Each part is taken for itself. */
export function getLegacyTerminalAuthMeta({ _meta }: { readonly _meta?: Meta }) {
  const record = _meta?.[LEGACY_TERMINAL_AUTH_META_KEY]
  if (!isRecord(record)) return undefined
  // A part of the wrong type becomes undefined without spoiling the rest: { args: ["login"], env:
  // 3 } gives { args: ["login"] }.
  const label = z.string().safeParse(record["label"]).data
  const args = z.array(z.string()).safeParse(record["args"]).data
  const env = z.record(z.string(), z.string()).safeParse(record["env"]).data
  // When no part can be used, the result is the same as for no record.
  if (label === undefined && !args && !env) return undefined
  return { ...(label !== undefined && { label }), ...(args && { args }), ...(env && { env }) }
}
