/*
 * Builds the composer's notice for a lost connection from a state its caller owns. Nothing is
 * stored here: the close button calls `dismissNotice`, and the notice goes once the caller passes
 * `isNoticeDismissed` as true.
 */
import { IconXmark, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { makeNotification, type ChatInputNotice } from "./ChatInputNotification.tsx"

export const NOTIFICATION_ID_OFFLINE = "offline"

/** How the code surface reaches its backend. */
export interface ComposerConnection {
  readonly status: "online" | "offline" | "unreachable"
  readonly isNoticeDismissed: boolean
  readonly dismissNotice: () => void
}

export function useOfflineNotification({
  status,
  isNoticeDismissed,
  dismissNotice
}: ComposerConnection): ChatInputNotice | null {
  // Stands before the early return, since hooks have to run in the same order at each render.
  const t = useTranslations("Code.offline_status")
  // From here on the status is "offline" or "unreachable", so the choice of text below needs no
  // third case.
  if (status === "online" || isNoticeDismissed) return null
  return makeNotification({
    id: NOTIFICATION_ID_OFFLINE,
    type: "card-subtle",
    active: true,
    element: (
      <>
        <span className="flex-1">
          {status === "offline" ? t("message") : t("unreachable_message")}
        </span>
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("dismiss")}
          onClick={dismissNotice}
        />
      </>
    )
  })
}
