/*
 * Draws an alert from its card and reports what the user picks through `onAnswer`. It keeps no
 * state: the alert stays as it is until the parent passes another or removes it.
 */
import type { AlertAnswer, AlertCard } from "#shared/desktop/alerts/rpc.ts"
import { IconXmark, SivoButton, SivoTypographyDiv } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

export interface AlertAppProps {
  readonly alert: AlertCard
  /**
   * Each answer carries the `alertId` of the card it was drawn from. `actionId` is the id of the
   * pressed button, or `null` when the alert was dismissed.
   */
  readonly onAnswer: (answer: AlertAnswer) => void
}

/** One alert on a window that shows nothing else. */
export function AlertApp({ alert, onAnswer }: AlertAppProps) {
  const t = useTranslations("alert")
  const { alertId, title, body, isDismissable, actions } = alert
  // The height ends at the window's. Within it the text row may shrink and scrolls by itself,
  // while the row of buttons keeps its size, so a long body cannot push the buttons out. An empty
  // body or an empty list of actions leaves no gap.
  return (
    <div
      role="alertdialog"
      aria-label={title}
      data-window-part
      className="flex max-h-dvh flex-col gap-3 rounded-card-md border border-darker bg-overlay p-3 text-ui-sm text-default"
    >
      <div className="flex min-h-0 items-start gap-2 overflow-y-auto">
        <div className="min-w-0 flex-1 wrap-anywhere">
          <div className="font-medium">{title}</div>
          {body && (
            <SivoTypographyDiv size="sm" variant="muted" className="whitespace-pre-line">
              {body}
            </SivoTypographyDiv>
          )}
        </div>
        {isDismissable && (
          <SivoButton
            variant="ghost"
            size="xs"
            mode="icon-only"
            icon={IconXmark}
            aria-label={t("dismiss")}
            onClick={() => onAnswer({ alertId, actionId: null })}
          />
        )}
      </div>
      {actions.length > 0 && (
        <div className="flex shrink-0 flex-wrap justify-end gap-2">
          {actions.map(({ id, label, variant }) => (
            <SivoButton
              key={id}
              size="sm"
              variant={variant ?? "secondary"}
              onClick={() => onAnswer({ alertId, actionId: id })}
            >
              {label}
            </SivoButton>
          ))}
        </div>
      )}
    </div>
  )
}
