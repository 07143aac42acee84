import type { ReactNode } from "react"
import { IconTriangleWarning } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { RouteRetryLayout, type RetryProps } from "./RouteRetryLayout.tsx"

export interface RouteErrorScreenProps extends RetryProps {
  /** Why, where that is known. */
  readonly reason?: string
  readonly children?: ReactNode
}

/** Stands in the place of a whole page that couldn't be loaded. A part of one has a `LoadFailure`. */
export function RouteErrorScreen({ reason, ...layout }: RouteErrorScreenProps) {
  const t = useTranslations("Errors.route_error")
  return (
    <RouteRetryLayout
      {...layout}
      icon={IconTriangleWarning}
      title={t("title")}
      description={reason ?? t("description")}
      retryLabel={t("retry")}
    />
  )
}
