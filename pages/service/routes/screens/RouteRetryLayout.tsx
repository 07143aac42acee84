/*
 * Draws a notice with a muted description, any further content and, last, the retry button. Icon
 * and translated texts come from the screen that uses it, the retry state from that screen's own
 * caller, so nothing is kept here.
 */
import type { ReactNode } from "react"
import {
  type IconComponent,
  SivoButton,
  SivoTypographyP
} from "../../../base/design-system/index.ts"
import { RouteNotice } from "./RouteNotice.tsx"

export interface RetryProps {
  /**
   * Shown as the button's loading state; it has to turn false again for another try.
   */
  readonly isRetrying: boolean
  readonly onRetry: () => void
}

export interface RouteRetryLayoutProps extends RetryProps {
  readonly icon: IconComponent
  readonly title: string
  readonly description: string
  readonly retryLabel: string
  /** More about it. */
  readonly children?: ReactNode
}

export function RouteRetryLayout({
  icon,
  title,
  description,
  retryLabel,
  isRetrying,
  onRetry,
  children
}: RouteRetryLayoutProps) {
  return (
    <RouteNotice icon={icon} title={title}>
      <SivoTypographyP variant="muted">{description}</SivoTypographyP>
      {children}
      <SivoButton variant="secondary" isLoading={isRetrying} onClick={onRetry} className="mt-3">
        {retryLabel}
      </SivoButton>
    </RouteNotice>
  )
}
