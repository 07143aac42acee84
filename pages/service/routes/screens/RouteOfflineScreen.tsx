/*
 * Fills the shared retry layout with a cloud and the offline texts. It keeps no state: its caller
 * says whether a retry runs and starts one.
 */
import { IconCloud } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { RouteRetryLayout, type RetryProps } from "./RouteRetryLayout.tsx"

/** The service cannot be reached. */
export function RouteOfflineScreen(retry: RetryProps) {
  const t = useTranslations("Errors.route_offline")
  return (
    <RouteRetryLayout
      {...retry}
      icon={IconCloud}
      title={t("title")}
      description={t("description")}
      retryLabel={t("retry")}
    />
  )
}
