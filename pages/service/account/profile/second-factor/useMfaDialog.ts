/*
 * Holds the state that both second-factor dialogs share and picks the step each opening starts
 * with. Opening shows "checking" at once, asks the identity service how old the sign-in is, and
 * then moves to the first real step, to "reauth" or to "unavailable". Later steps and the outcome
 * of disabling are set by the dialogs themselves.
 */
import type { FrontendApi } from "@ory/client-fetch"
import { useCallback, useRef, useState } from "react"
import { captureException } from "../../../../base/telemetry/index.ts"
import { useAnviloSharedContext } from "../../console/AnviloSharedProvider.tsx"
import {
  DEFAULT_ORY_PRIVILEGED_SESSION_MAX_AGE_SECONDS,
  getPrivilegedSessionSecondsLeftOrThrow
} from "../privilegedSession.ts"
import {
  MIN_PRIVILEGED_SECONDS,
  type DisableOutcome,
  type MfaAction,
  type MfaStep
} from "./mfaSteps.ts"

export interface MfaDialog {
  /** Whose dialog is open. */
  readonly action: MfaAction | null
  readonly step: MfaStep
  readonly disableOutcome: DisableOutcome
  readonly open: (action: MfaAction) => void
  readonly close: () => void
  readonly setStep: (step: MfaStep) => void
  readonly setDisableOutcome: (outcome: DisableOutcome) => void
}

/** Finds out, before anything is asked, whether the sign-in is fresh enough for it. */
export function useMfaDialog(ory: Pick<FrontendApi, "toSession">): MfaDialog {
  const { env } = useAnviloSharedContext()
  const maxAge =
    env.NEXT_PUBLIC_ORY_SESSION_TIMEOUT_PRIVILEGED_OPERATION ??
    DEFAULT_ORY_PRIVILEGED_SESSION_MAX_AGE_SECONDS
  // A ref, because a waiting call has to see the newest number and a change need not render.
  const openings = useRef(0)
  const [action, setAction] = useState<MfaAction | null>(null)
  const [step, setStep] = useState<MfaStep>("checking")
  const [disableOutcome, setDisableOutcome] = useState<DisableOutcome>(null)

  const open = useCallback(
    async (action: MfaAction) => {
      // If a second opening starts while the first still waits, the first holds 1 and finds 2, so
      // its answer is dropped.
      const opening = ++openings.current
      setStep("checking")
      setDisableOutcome(null)
      setAction(action)
      const next = await chooseFirstStep(ory, action, maxAge)
      // What an earlier opening asked for no longer matters.
      if (opening === openings.current) setStep(next)
    },
    [ory, maxAge]
  )
  return {
    action,
    step,
    disableOutcome,
    open: (action) => void open(action),
    // Step and outcome are left as they are; the next opening resets them.
    close: () => setAction(null),
    setStep,
    setDisableOutcome
  }
}

async function chooseFirstStep(
  ory: Pick<FrontendApi, "toSession">,
  action: MfaAction,
  maxAge: number
): Promise<MfaStep> {
  try {
    // Refusals with 401 or 403 count as 0 seconds left and lead to "reauth". Other errors are
    // thrown, so an outage is not mistaken for an old sign-in.
    const window = await readPrivilegedWindow(ory, action, maxAge)
    if (window.kind === "too_little") return "reauth"
    return action === "enable" ? "scan" : "confirm"
  } catch (error) {
    captureException(error, { tags: { mfa_session_check: action } })
    return "unavailable"
  }
}

/** A window that is short itself does not have to be whole. */
export async function readPrivilegedWindow(
  ory: Pick<FrontendApi, "toSession">,
  action: MfaAction,
  maxAge: number
): Promise<{ readonly kind: "enough" | "too_little" }> {
  const secondsLeft = await getPrivilegedSessionSecondsLeftOrThrow(ory, maxAge)
  // Half the window is the upper limit: with a maxAge of 120, a need of 180 could not be met even
  // right after signing in, so 60 is asked instead.
  const needed = Math.min(MIN_PRIVILEGED_SECONDS[action], maxAge / 2)
  return { kind: secondsLeft >= needed ? "enough" : "too_little" }
}
