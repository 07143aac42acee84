import type { ServerCheck, ServerUseOutcome } from "#shared/desktop/server/rpc.ts"

/** Why a company's server is not used. */
export type ServerRefusal =
  | Exclude<ServerCheck, { readonly status: "ready" }>
  /** The app could not even ask. */
  | { readonly status: "failed" }

interface StepFrame {
  /** Whether the app is on a company's server already, which has another address now. */
  readonly isMoved: boolean
}

export interface CompanyDomainForm extends StepFrame {
  readonly type: "form"
  readonly input: string
  readonly status:
    | { readonly type: "idle" | "checking" }
    | { readonly type: "refused"; readonly refusal: ServerRefusal }
}

/** How far the app is with leaving its server. With "quit_pending" it ends, to come back on the other. */
export type ServerDeparture = "idle" | "connecting" | "quit_pending"

export interface CompanyDomainConfirmation extends StepFrame {
  readonly type: "confirmation"
  readonly wendleURL: string
  readonly host: string
  readonly connection: ServerDeparture
}

/** Where somebody is who wants to sign in at a company's own server. */
export type CompanyDomainStep =
  | { readonly type: "closed" }
  | CompanyDomainForm
  | CompanyDomainConfirmation

export const emptyForm = (isMoved: boolean): CompanyDomainForm => ({
  type: "form",
  input: "",
  isMoved,
  status: { type: "idle" }
})

export const refuse = (form: CompanyDomainForm, refusal: ServerRefusal): CompanyDomainForm => ({
  ...form,
  status: { type: "refused", refusal }
})

export function stepAfterCheck(form: CompanyDomainForm, check: ServerCheck): CompanyDomainStep {
  if (check.status !== "ready") return refuse(form, check)
  const { wendleURL, host } = check
  return { type: "confirmation", wendleURL, host, isMoved: form.isMoved, connection: "idle" }
}

export function stepAfterUse(
  confirmation: CompanyDomainConfirmation,
  outcome: ServerUseOutcome
): CompanyDomainStep {
  const { host, isMoved } = confirmation
  if (outcome.status === "quit_pending") return { ...confirmation, connection: "quit_pending" }
  // An administrator has chosen meanwhile, and the choice is no longer offered.
  if (outcome.status === "managed") return { type: "closed" }
  return refuse({ ...emptyForm(isMoved), input: host }, outcome)
}
