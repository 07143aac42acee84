export type MfaAction = "enable" | "disable"

/** One value for both dialogs. */
export type MfaStep = "checking" | "unavailable" | "reauth" | "scan" | "code" | "confirm"

/** Why the second factor is still on. */
export type DisableOutcome = "reauth_needed" | "failed" | null

/** Seconds of the privileged window that each action needs: finding the phone takes time. */
export const MIN_PRIVILEGED_SECONDS: Readonly<Record<MfaAction, number>> = {
  enable: 180,
  disable: 30
}

export interface DisableDialogView {
  readonly step: Exclude<MfaStep, "scan" | "code">
  readonly failure?: DisableOutcome
}

/** "reauth" wins over a failure: signing in again is what helps. */
export function toDisableDialogView(step: MfaStep, outcome: DisableOutcome): DisableDialogView {
  const disableStep = toDisableStep(step)
  if (disableStep === "unavailable") return { step: disableStep }
  if (outcome === "reauth_needed") return { step: "reauth", failure: null }
  return { step: disableStep, failure: outcome }
}

/** Steps of the other dialog can only be left over from it: each opening begins with "checking". */
const toDisableStep = (step: MfaStep): DisableDialogView["step"] =>
  step === "scan" || step === "code" ? "checking" : step
