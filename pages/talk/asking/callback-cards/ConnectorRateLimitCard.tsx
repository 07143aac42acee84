/*
 * Draws the two answers to a rate limit, retry and continue, inside a callback card whose keys
 * press the same buttons. It holds no choice of its own: submitting and lost come from the caller,
 * and a press only reports the action through onChoose.
 */
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { IconPlug } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { CommandButton } from "../CommandButton.tsx"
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
  // Both buttons follow from the one submitting value. While "retry" is on its way, retry shows as
  // loading and continue is disabled; with null, both can be pressed, also after a choice was
  // lost.
  const propsOf = (action: RateLimitAction) => ({
    isLoading: submitting === action,
    isDisabled: submitting !== null && submitting !== action,
    // A press before the card is armed is dropped, not kept for later. Keys go the same way, since
    // CommandButton turns them into a click on the button.
    onClick: () => isArmed && onChoose(action)
  })
  return (
    <CallbackCard
      kind="question"
      title={t("title", { connector: connector || "none" })}
      aside={<IconPlug size={16} aria-hidden className="mt-0.5 shrink-0 text-muted" />}
    >
      <p className="text-muted">
        {endsAt
          ? t("until", { time: format.dateTime(endsAt, { timeStyle: "short" }) })
          : t("for_a_while")}
      </p>
      <div className="mt-0.5 flex flex-wrap items-center gap-2">
        <CommandButton command={boundedCommands.approve} {...propsOf("retry")}>
          {t("retry")}
        </CommandButton>
        <CommandButton
          command={boundedCommands.decline}
          variant="secondary"
          {...propsOf("continue")}
        >
          {t("continue")}
        </CommandButton>
      </div>
      {lost && (
        <CallbackTrouble text={t(isOffline ? "offline" : "not_sent", { action: t(lost) })} />
      )}
    </CallbackCard>
  )
}
