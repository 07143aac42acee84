/*
 * Gives pages one `show` that opens the messenger, or asks for consent when it does not open.
 * Agreeing stores the consent under the user's id and tries again at once.
 */
import { useEffect, useState } from "react"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../session/useSession.ts"
import { setIntercomUser, showIntercom, writeStoredConsent } from "./intercom.ts"

export interface SupportMessenger {
  /** The messenger's own script comes with the page or not at all. */
  readonly isAvailable: boolean
  readonly show: () => void
}

/** Asks for the person's consent before the messenger shows for the first time. */
export function useSupportMessenger(): SupportMessenger {
  const t = useTranslations("AccountMenu.support")
  const { confirm } = useSivoConfirmDialog()
  const userId = useAuthenticatedSession().session.user.id
  // Read once at the first render, so a script that arrives later does not change it.
  const [isAvailable] = useState(() => window.Intercom !== undefined)
  // Consent is checked against this id, so it has to follow the user; while it is null, every show
  // is refused.
  useEffect(() => setIntercomUser(userId), [userId])

  const showNow = (): boolean => {
    const outcome = showIntercom()
    if (outcome === "needs_reload") toast.info(t("reload"))
    // A needed reload counts as handled: its toast is enough, and no consent dialog follows.
    return outcome !== "unavailable"
  }
  const agree = () => {
    writeStoredConsent(userId)
    if (!showNow()) toast.error(t("unavailable"))
  }
  return {
    isAvailable,
    show() {
      if (showNow()) return
      confirm({
        title: t("consent_title"),
        description: t("consent_description"),
        confirm: { label: t("consent_confirm"), onClick: agree }
      })
    }
  }
}
