import { useState } from "react"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { IconPlug, SivoButton } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { ButtonCommand } from "../tool-confirmation/ButtonCommand.tsx"
import { useIsArmed } from "../useIsArmed.ts"
import { CallbackCard } from "./CallbackCard.tsx"
import { CallbackTrouble } from "./CallbackTrouble.tsx"
import type { ConnectorRateLimit, RateLimitAction } from "./readRateLimitCallback.ts"

export interface ConnectorRateLimitCardProps {
  readonly limit: ConnectorRateLimit
  /** The choice that is on its way to the service. */
  readonly submitting: RateLimitAction | null
  /** The choice that did not get there. */
  readonly lost: RateLimitAction | null
  readonly isOffline: boolean
  readonly onChoose: (action: RateLimitAction) => void
}

export function ConnectorRateLimitCard({
  limit: { connector, endsAt },
  submitting,
  lost,
  isOffline,
  onChoose
}: ConnectorRateLimitCardProps) {
  const t = useTranslations("Chat.callback_cards.rate_limit")
  const format = useFormatter()
  const isArmed = useIsArmed("rate limit")
  const [retryButton, setRetryButton] = useState<HTMLElement | null>(null)
  const [continueButton, setContinueButton] = useState<HTMLElement | null>(null)
  const propsOf = (action: RateLimitAction) => ({
    isLoading: submitting === action,
    isDisabled: submitting !== null && submitting !== action,
    onClick: () => isArmed && onChoose(action)
  })
  return (
    <CallbackCard
      kind="question"
      title={t("title", { connector: connector || t("a_connector") })}
      aside={<IconPlug size={16} aria-hidden className="mt-0.5 shrink-0 text-muted" />}
    >
      <p className="text-muted">
        {endsAt
          ? t("until", { time: format.dateTime(endsAt, { timeStyle: "short" }) })
          : t("for_a_while")}
      </p>
      <div className="mt-0.5 flex flex-wrap items-center gap-2">
        <SivoButton ref={setRetryButton} {...propsOf("retry")}>
          {t("retry")}
          <ButtonCommand command={boundedCommands.approve} button={retryButton} />
        </SivoButton>
        <SivoButton ref={setContinueButton} variant="secondary" {...propsOf("continue")}>
          {t("continue")}
          <ButtonCommand command={boundedCommands.decline} button={continueButton} />
        </SivoButton>
      </div>
      {lost && (
        <CallbackTrouble text={t(isOffline ? "offline" : "not_sent", { action: t(lost) })} />
      )}
    </CallbackCard>
  )
}
