/*
 * Shows an alert for the two sign-in states that concern the user, and nothing for the rest.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { dropConnectorSignIn, useConnectorSignInState } from "../../../parts/connectors/index.ts"

/** While the user signs in in the browser, and when that did not work. */
export function SignInNotice({ connector }: { readonly connector: Connector }) {
  const t = useTranslations("Shared.connectors.detail.signIn")
  const state = useConnectorSignInState(connector.id)
  // From here on the state is "waiting" or "failed", and both are also keys of the title. Either
  // button drops the sign-in; only its label differs.
  if (state !== "waiting" && state !== "failed") return null
  return (
    <SivoAlert status={state === "failed" ? "danger" : "info"} title={t(state)}>
      <SivoAlert.SecondaryAction onClick={() => dropConnectorSignIn(connector.id)}>
        {t(state === "failed" ? "dismiss" : "stopWaiting")}
      </SivoAlert.SecondaryAction>
    </SivoAlert>
  )
}
