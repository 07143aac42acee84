import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"

/** What rows say of how a connector stands. Most wait to be connected, and say nothing. */
export function useStatusTexts() {
  const t = useTranslations("Connections.status")
  return useMemo(
    () => ({
      connected: t("connected"),
      needsAttention: t("needsAttention"),
      notConnected: undefined,
      user: t("off"),
      admin: t("blocked")
    }),
    [t]
  )
}
