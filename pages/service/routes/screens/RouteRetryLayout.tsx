import {
  SivoButton,
  SivoTypographyP,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { RouteNotice } from "./RouteNotice.tsx"

export interface RetryProps {
  readonly isRetrying: boolean
  readonly onRetry: () => void
}

export interface RouteRetryLayoutProps extends RetryProps {
  readonly icon: IconComponent
  readonly title: string
  readonly description: string
  readonly retryLabel: string
}

export function RouteRetryLayout({
  icon,
  title,
  description,
  retryLabel,
  isRetrying,
  onRetry
}: RouteRetryLayoutProps) {
  return (
    <RouteNotice icon={icon} title={title}>
      <SivoTypographyP variant="muted">{description}</SivoTypographyP>
      <SivoButton variant="secondary" isLoading={isRetrying} onClick={onRetry} className="mt-3">
        {retryLabel}
      </SivoButton>
    </RouteNotice>
  )
}
