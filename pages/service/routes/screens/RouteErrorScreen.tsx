import { IconTriangleWarning } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { RouteRetryLayout, type RetryProps } from "./RouteRetryLayout.tsx"

/** The page has failed. */
export function RouteErrorScreen(retry: RetryProps) {
  const t = useTranslations("Errors.route_error")
  return (
    <RouteRetryLayout
      {...retry}
      icon={IconTriangleWarning}
      title={t("title")}
      description={t("description")}
      retryLabel={t("retry")}
    />
  )
}
