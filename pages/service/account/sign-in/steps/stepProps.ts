import type { AuthCommand, SignInStep } from "#shared/desktop/account/index.ts"
import type { FormView, SignInForm } from "../useSignInForm.ts"

/** What every step gets. `start` begins anew, to sign in or to create an account. */
export interface StepProps<Screen extends SignInStep["screen"]> {
  readonly step: Extract<SignInStep, { readonly screen: Screen }>
  readonly view: FormView
  readonly form: SignInForm
  readonly send: (command: AuthCommand) => void
  readonly start: (method: "login" | "register") => void
}
