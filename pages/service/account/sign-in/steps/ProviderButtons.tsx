/*
 * Shows one button for each provider of a step and sends the choice as a select_provider command.
 * The command names the provider and the attempt that the form belongs to.
 */
import type { AuthCommand, SignInProvider } from "#shared/desktop/account/index.ts"
import {
  IconSuitcase,
  SivoButton,
  SivoDivider,
  SivoDividerLabel
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { getOpenIDProviderIconName } from "../getOpenIDProviderIconName.ts"
import { OpenIDProviderIcon } from "../OpenIDProviderIcon.tsx"
import type { FormView } from "../useSignInForm.ts"

export interface ProviderButtonsProps {
  readonly providers: readonly SignInProvider[]
  /** There is another way above, from which a line parts them. */
  readonly isAlternative: boolean
  /**
   * Read for its attemptId, which has to come from the same snapshot as the providers.
   */
  readonly view: FormView
  readonly send: (command: AuthCommand) => void
}

export function ProviderButtons({ providers, isAlternative, view, send }: ProviderButtonsProps) {
  const t = useTranslations("desktopAuth")
  // Returning here also leaves out the "or" line, so callers may pass isAlternative without
  // looking at the list first.
  if (providers.length === 0) return null
  return (
    <>
      {isAlternative && (
        <SivoDivider className="my-5">
          <SivoDividerLabel>{t("or")}</SivoDividerLabel>
        </SivoDivider>
      )}
      <div className="grid gap-2">
        {providers.map((provider) => {
          // A provider without a known mark, such as any "saml" one, gets the suitcase through the
          // icon prop. A known mark is drawn as a child instead, so the two never appear together.
          const iconName = getOpenIDProviderIconName(provider)
          return (
            <SivoButton
              key={provider.provider}
              variant="secondary"
              size="lg"
              icon={iconName ? undefined : IconSuitcase}
              onClick={() =>
                send({
                  type: "select_provider",
                  attemptId: view.attemptId,
                  provider: provider.provider
                })
              }
            >
              {iconName && <OpenIDProviderIcon name={iconName} />}
              <span className="truncate">{t("continueWith", { provider: provider.label })}</span>
            </SivoButton>
          )
        })}
      </div>
    </>
  )
}
