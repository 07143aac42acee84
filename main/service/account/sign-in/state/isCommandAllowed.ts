/*
 * Judges a command by the snapshot alone: signing out needs a session, and a session rules out
 * everything else. Form answers must fit the attempt shown; other commands wait until no check is
 * running.
 */
import {
  isFormSubmissionCommand,
  type AuthCommand,
  type AuthSnapshot,
  type FormSubmission,
  type SignInStep
} from "#shared/desktop/account/index.ts"

type Screen = SignInStep["screen"]

/** The steps that each answer fits. */
const screens: Readonly<Record<FormSubmission["type"], readonly Screen[]>> = {
  submit_identifier: ["identifier"],
  submit_password: ["login_methods"],
  submit_registration: ["registration"],
  submit_verification: ["verification"],
  resend_verification: ["verification"],
  submit_two_factor: ["two_factor"],
  select_provider: ["identifier", "login_methods", "registration"]
}

/** Whether a page's command fits what is shown. One that comes too late does nothing. */
export function isCommandAllowed(snapshot: AuthSnapshot, command: AuthCommand): boolean {
  const { status, view, oidc, attempt } = snapshot
  if (command.type === "sign_out") return status === "signed_in"
  if (status === "signed_in") return false
  if (isFormSubmissionCommand(command)) {
    // The screen alone is not enough: a password meant for a replaced attempt could meet the same
    // `login_methods` screen in the new one.
    return (
      attempt?.status === "form" &&
      attempt.attemptId === command.attemptId &&
      screens[command.type].includes(attempt.step.screen)
    )
  }
  return view.status !== "checking" && oidc.status !== "checking"
}
