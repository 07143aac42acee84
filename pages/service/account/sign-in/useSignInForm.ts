import { useState, type FormEvent } from "react"
import type {
  AuthCommand,
  SignInAttemptView,
  TwoFactorMethod
} from "#shared/desktop/account/index.ts"

/** What people type while they sign in. It outlives every step and every refusal. */
export interface SignInFields {
  readonly identifier: string
  readonly firstName: string
  readonly lastName: string
  readonly password: string
  /** Of a second factor or of an address that is verified: good once, so it does not stay. */
  readonly code: string
  readonly twoFactorMethod: TwoFactorMethod
}

export type FormView = Extract<SignInAttemptView, { readonly status: "form" }>

export interface SignInForm {
  readonly fields: SignInFields
  readonly change: (fields: Partial<SignInFields>) => void
  readonly submitIdentifier: (event: FormEvent) => void
  readonly submitPassword: (event: FormEvent) => void
  readonly submitRegistration: (event: FormEvent) => void
  readonly submitVerification: (event: FormEvent) => void
  readonly submitTwoFactor: (event: FormEvent) => void
}

const empty: SignInFields = {
  identifier: "",
  firstName: "",
  lastName: "",
  password: "",
  code: "",
  twoFactorMethod: "totp"
}

/** The fields of all steps. An answer goes out only while the attempt shows a form. */
export function useSignInForm(
  attempt: SignInAttemptView | null,
  send: (command: AuthCommand) => void
): SignInForm {
  const [fields, setFields] = useState(empty)
  const change = (part: Partial<SignInFields>) => setFields((now) => ({ ...now, ...part }))
  const submit = (answer: (attemptId: string) => void) => (event: FormEvent) => {
    event.preventDefault()
    if (attempt?.status === "form") answer(attempt.attemptId)
  }
  const { identifier, firstName, lastName, password, code, twoFactorMethod } = fields
  return {
    fields,
    change,
    submitIdentifier: submit((attemptId) =>
      send({ type: "submit_identifier", attemptId, identifier: identifier.trim() })
    ),
    submitPassword: submit((attemptId) => send({ type: "submit_password", attemptId, password })),
    submitRegistration: submit((attemptId) =>
      send({
        type: "submit_registration",
        attemptId,
        email: identifier.trim(),
        firstName: firstName.trim(),
        lastName: lastName.trim(),
        password
      })
    ),
    submitVerification: submit((attemptId) =>
      send({ type: "submit_verification", attemptId, code: code.trim() })
    ),
    submitTwoFactor: submit((attemptId) => {
      send({ type: "submit_two_factor", attemptId, method: twoFactorMethod, code: code.trim() })
      change({ code: "" })
    })
  }
}
