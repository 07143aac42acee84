import type { DetectedAuthMethod } from "#shared/service/connectors.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { authTypes, isAuthMethodOptionDisabled, type AuthType } from "./authDetection.ts"

export interface AuthMethodComboboxProps {
  readonly value: AuthType | ""
  readonly serverDetectedAuthType: DetectedAuthMethod | null
  readonly isVerifying: boolean
  readonly onValueChange: (authType: AuthType) => void
}

/** How to sign in to a server, as far as the server lets it be chosen. */
export function AuthMethodCombobox({
  value,
  serverDetectedAuthType,
  isVerifying,
  onValueChange
}: AuthMethodComboboxProps) {
  const t = useTranslations("Shared.connectors.addConnector")
  return (
    <SivoSelect
      value={value}
      disabled={isVerifying || (value === "" && serverDetectedAuthType === null)}
      onValueChange={(authType) => onValueChange(authType as AuthType)}
    >
      <SivoSelectTrigger
        className="w-full"
        placeholder={t(isVerifying ? "detecting" : "authenticationMethodAutoDetect")}
      />
      <SivoSelectContent>
        {authTypes.map((type) => (
          <SivoSelectItem
            key={type}
            value={type}
            disabled={isAuthMethodOptionDisabled(type, serverDetectedAuthType)}
          >
            {t(`methods.${type}`)}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  )
}
