/*
 * Holds the step of the company-domain flow and moves it on with the answers of the main process.
 * `check` and `use` first set a step that says they are waiting, then ask, and then offer the next
 * step to `goOn`. Closing, typing or opening anew replaces the waiting step, which makes its
 * answer void.
 */
import { useState } from "react"
import { logFailure } from "../../../../base/telemetry/index.ts"
import {
  emptyForm,
  refuse,
  stepAfterCheck,
  stepAfterUse,
  type CompanyDomainConfirmation,
  type CompanyDomainForm,
  type CompanyDomainStep
} from "./companyDomainStep.ts"
import { useServerChoiceCommands } from "./useServerChoiceCommands.ts"

export interface CompanyDomain {
  readonly step: CompanyDomainStep
  readonly open: (isMoved: boolean) => void
  readonly close: () => void
  readonly type: (form: CompanyDomainForm, input: string) => void
  readonly check: (form: CompanyDomainForm) => Promise<void>
  readonly use: (confirmation: CompanyDomainConfirmation) => Promise<void>
}

/** Leads from an address that somebody types to the start of the app on that server. */
export function useCompanyDomain(): CompanyDomain {
  const { checkServer, switchServer } = useServerChoiceCommands()
  const [step, setStep] = useState<CompanyDomainStep>({ type: "closed" })
  /** An answer counts only while the step that asked is still the one that is shown. */
  const goOn = (from: CompanyDomainStep, to: CompanyDomainStep) =>
    setStep((now) => (now === from ? to : now))

  return {
    step,
    open: (isMoved) => setStep(emptyForm(isMoved)),
    close: () => setStep({ type: "closed" }),
    // Typing takes away an earlier refusal. During a check it also puts a new object in place of
    // the waiting step, so the answer for the old text is dropped.
    type: (form, input) => setStep({ ...form, input, status: { type: "idle" } }),

    async check(form) {
      // `goOn` compares by identity, so this very object must be both the one that is set and the
      // one passed on later.
      const checking: CompanyDomainForm = { ...form, status: { type: "checking" } }
      setStep(checking)
      try {
        goOn(checking, stepAfterCheck(checking, await checkServer(form.input)))
      } catch (error) {
        logFailure("Desktop server check failed", error)
        goOn(checking, refuse(checking, { status: "failed" }))
      }
    },

    async use(confirmation) {
      const connecting: CompanyDomainConfirmation = { ...confirmation, connection: "connecting" }
      setStep(connecting)
      try {
        goOn(connecting, stepAfterUse(connecting, await switchServer(confirmation.wendleURL)))
      } catch (error) {
        logFailure("Desktop server use failed", error)
        // Back at "idle" the confirmation can be accepted again without another check.
        goOn(connecting, { ...connecting, connection: "idle" })
      }
    }
  }
}
