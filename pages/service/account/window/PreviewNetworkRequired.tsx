/*
 * Fills the recovery screen with the texts for a missing network, and passes the retry and
 * sign-out actions through from the caller unchanged, as it has none of its own.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  BootstrapRecoveryScreen,
  type BootstrapRecoveryScreenProps
} from "./BootstrapRecoveryScreen.tsx"

/** For a start that cannot do without the network. */
export function PreviewNetworkRequired(
  actions: Pick<BootstrapRecoveryScreenProps, "isRetrying" | "onRetry" | "onSignOut">
) {
  const t = useTranslations("desktopAuth")
  return (
    <BootstrapRecoveryScreen
      {...actions}
      testId="desktop-preview-network-required"
      title={t("previewNetworkRequiredTitle")}
      description={t("previewNetworkRequired")}
    />
  )
}
