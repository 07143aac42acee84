import { Schema } from "effect"
import { twoFactorMethods } from "./signInSteps.ts"

const attempt = { attemptId: Schema.String }

const formSubmissions = [
  Schema.Struct({
    type: Schema.Literal("submit_identifier"),
    ...attempt,
    identifier: Schema.String
  }),
  Schema.Struct({ type: Schema.Literal("submit_password"), ...attempt, password: Schema.String }),
  Schema.Struct({
    type: Schema.Literal("submit_registration"),
    ...attempt,
    email: Schema.String,
    firstName: Schema.String,
    lastName: Schema.String,
    password: Schema.String
  }),
  Schema.Struct({ type: Schema.Literal("submit_verification"), ...attempt, code: Schema.String }),
  Schema.Struct({ type: Schema.Literal("resend_verification"), ...attempt }),
  Schema.Struct({
    type: Schema.Literal("submit_two_factor"),
    ...attempt,
    method: Schema.Literals(twoFactorMethods),
    code: Schema.String
  }),
  Schema.Struct({ type: Schema.Literal("select_provider"), ...attempt, provider: Schema.String })
] as const

export const AuthCommand = Schema.Union([
  Schema.Struct({
    type: Schema.Literal("start"),
    method: Schema.Literals(["login", "register"]),
    /** What asked for it, for the record. */
    source: Schema.String,
    /** Asks for the first form only. Windows that open together share it. */
    isFirst: Schema.optionalKey(Schema.Boolean)
  }),
  Schema.Struct({ type: Schema.Literal("sign_out") }),
  ...formSubmissions
])
/** What pages ask of the sign-in. */
export type AuthCommand = typeof AuthCommand.Type

/** The answers to a step, which belong to one attempt. */
export type FormSubmission = Extract<AuthCommand, { readonly attemptId: string }>

export function isFormSubmissionCommand(command: AuthCommand): command is FormSubmission {
  return "attemptId" in command
}
