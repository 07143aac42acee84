/*
 * Shows whether the second factor is on and opens the dialog that changes it. Everything follows
 * from the settings flow: its nodes tell the current state and what an authenticator needs, and
 * its id goes with each change. When a sign-in is too old, the intended action is remembered
 * across the new sign-in and taken up again on mount. After a change the flow is fetched anew, so
 * the row follows the service and not a local flag.
 */
import { useQueryClient } from "@tanstack/react-query"
import { useEffect, useEffectEvent } from "react"
import { SivoButton, SivoSetting, toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../session/useSession.ts"
import { useOry } from "../settings-flow/useOry.ts"
import {
  orySettingsFlowQueryKeys,
  useQueryOrySettingsFlow
} from "../settings-flow/useQueryOrySettingsFlow.ts"
import { forgetAccountReturn, readAccountReturn, useSignInAgain } from "../signInAgain.ts"
import { DisableMfaDialog } from "./DisableMfaDialog.tsx"
import { EnableMfaDialog } from "./EnableMfaDialog.tsx"
import type { MfaAction } from "./mfaSteps.ts"
import { readTotpOffer } from "./totpNodes.ts"
import { useMfaDialog } from "./useMfaDialog.ts"

/** Turns the second factor on and off. */
export function MultiFactorAuthSection() {
  const t = useTranslations("Shared.Account.mfa")
  const ory = useOry()
  const queryClient = useQueryClient()
  const { data: flow } = useQueryOrySettingsFlow(ory)
  const dialog = useMfaDialog(ory)
  const signInAgain = useSignInAgain()
  const offer = flow ? readTotpOffer(flow) : null
  // Without a flow this reads "enable", but the button is disabled until the offer is known.
  const action = offer?.isEnabled ? "disable" : "enable"

  // The dialog object is new on each render. As an effect event this can use the latest one
  // without making the effect below run again.
  const goOn = useEffectEvent((action: MfaAction) => dialog.open(action))
  const { id: userId } = useAuthenticatedSession().session.user
  useEffect(() => {
    const action = readAccountReturn(userId)?.mfaAction
    // Forgotten as soon as it is read; otherwise a later visit would open the dialog once more.
    forgetAccountReturn()
    // May happen before the flow has arrived. The dialogs then mount with the step reached so far.
    if (action) goOn(action)
  }, [userId])

  const finish = (text: string) => {
    dialog.close()
    toast.success(text)
    // The key covers the settings flow queries, whose nodes decide between "on" and "off".
    void queryClient.invalidateQueries({ queryKey: orySettingsFlowQueryKeys.all })
  }
  const redirectToRefreshLogin = (mfaAction: MfaAction) =>
    signInAgain({ page: "security", mfaAction })

  return (
    <>
      <SivoSetting.Row title={t("title")} description={offer && t(offer.isEnabled ? "on" : "off")}>
        <SivoButton variant="secondary" isDisabled={!offer} onClick={() => dialog.open(action)}>
          {t(action)}
        </SivoButton>
      </SivoSetting.Row>
      {flow && offer && (
        <>
          <EnableMfaDialog
            ory={ory}
            flowId={flow.id}
            offer={offer}
            dialog={dialog}
            onEnabled={() => finish(t("enabled"))}
            onReauth={() => redirectToRefreshLogin("enable")}
          />
          <DisableMfaDialog
            ory={ory}
            flowId={flow.id}
            dialog={dialog}
            onDisabled={() => finish(t("disabled"))}
            onReauth={() => redirectToRefreshLogin("disable")}
          />
        </>
      )}
    </>
  )
}
