import type { SignInProvider, SignInStep } from "#shared/desktop/account/index.ts"
import { getProviders } from "./getProviders.ts"
import { getInputValue, hasInput, isSsoRequired, type IdentityFlow } from "./identityFlow.ts"

export interface StepOptions {
  /** In place of the flow's own. */
  readonly providers?: readonly SignInProvider[]
  /** Fills the registration's field. */
  readonly email?: string
}

/** What the panel asks for, so that the flow goes on. */
export function buildStep(
  method: "login" | "register",
  flow: IdentityFlow,
  { providers = getProviders(flow), email = "" }: StepOptions = {}
): SignInStep {
  if (method === "register") return { screen: "registration", method, email, providers }
  const identifier = getInputValue(flow, "identifier")
  const passwordAvailable = hasInput(flow, "password")
  const ssoRequired = isSsoRequired(flow)
  if (identifier && (passwordAvailable || providers.length > 0)) {
    return {
      screen: "login_methods",
      method,
      identifier,
      passwordAvailable,
      providers,
      ssoRequired
    }
  }
  return { screen: "identifier", method, providers, ssoRequired }
}
