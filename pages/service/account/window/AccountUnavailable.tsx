import { useEffect, useRef } from "react"
import { OrganizationIdentity, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOrganizationCommands } from "../commands/useOrganizationCommands.ts"
import { useAuthSnapshot } from "../session/useAuthSnapshot.ts"
import {
  BootstrapRecoveryScreen,
  type BootstrapRecoveryScreenProps
} from "./BootstrapRecoveryScreen.tsx"

export interface AccountUnavailableProps extends Pick<
  BootstrapRecoveryScreenProps,
  "isRetrying" | "onRetry" | "onSignOut"
> {
  /** The service may now answer for another organization. */
  readonly onOrganizationChosen: () => void
}

/** For an account that the service does not open. Another of its organizations may still be open. */
export function AccountUnavailable({ onOrganizationChosen, ...actions }: AccountUnavailableProps) {
  const t = useTranslations("desktopAuth")
  const { list, select } = useOrganizationCommands()
  const { isSwitching, organizations } = useAuthSnapshot().organizationChoice
  const hadChoice = useRef(false)
  useEffect(list, [list])
  // The choice goes once it is made. That it was being made may be over before this is drawn.
  useEffect(() => {
    if (hadChoice.current && !organizations) onOrganizationChosen()
    hadChoice.current = organizations !== null
  }, [organizations, onOrganizationChosen])
  return (
    <BootstrapRecoveryScreen
      {...actions}
      testId="account-unavailable"
      title={t("accountUnavailableTitle")}
      description={t("accountUnavailable")}
    >
      {organizations && organizations.length > 1 && (
        <section className="mt-8 grid gap-2" aria-label={t("otherOrganizations")}>
          <h2 className="text-ui-sm text-muted">{t("otherOrganizations")}</h2>
          {organizations.map(({ id, name }) => (
            <SivoButton
              key={id}
              variant="secondary"
              className="justify-start"
              isDisabled={isSwitching}
              onClick={() => select(id)}
            >
              <OrganizationIdentity organizationName={name} size="smaller" />
            </SivoButton>
          ))}
        </section>
      )}
    </BootstrapRecoveryScreen>
  )
}
