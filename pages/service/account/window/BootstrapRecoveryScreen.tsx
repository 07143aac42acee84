/*
 * Lays out the screen for a start that failed: what is wrong, a button to try again, one to sign
 * out, and any further ways on below them. It holds no state, so the caller decides the texts,
 * what both buttons do and when a retry counts as running.
 */
import type { ReactNode } from "react"
import { SivoButton, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { WindowShell } from "./WindowShell.tsx"

export interface BootstrapRecoveryScreenProps {
  readonly testId: string
  readonly title: string
  readonly description: string
  readonly isRetrying?: boolean
  readonly onRetry: () => void
  readonly onSignOut: () => void
  /** More ways on. */
  readonly children?: ReactNode
}

/** Says what keeps the app from starting, and offers the ways on. */
export function BootstrapRecoveryScreen({
  testId,
  title,
  description,
  isRetrying,
  onRetry,
  onSignOut,
  children
}: BootstrapRecoveryScreenProps) {
  const t = useTranslations("desktopAuth")
  // Only the title and description stand in the alert, so a screen reader announces the problem
  // without the buttons. The test id sits on that same element and does not cover the actions.
  return (
    <WindowShell>
      <div data-testid={testId} role="alert">
        <h1 className="text-title-lg wrap-anywhere">{title}</h1>
        <SivoTypographyP variant="muted" className="mt-1.5 mb-6 text-pretty wrap-anywhere">
          {description}
        </SivoTypographyP>
      </div>
      <div className="flex flex-wrap gap-2">
        <SivoButton size="lg" isLoading={isRetrying} onClick={onRetry}>
          {t("tryAgain")}
        </SivoButton>
        <SivoButton size="lg" variant="ghost" onClick={onSignOut}>
          {t("signOut")}
        </SivoButton>
      </div>
      {children}
    </WindowShell>
  )
}
