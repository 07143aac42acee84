/*
 * Fills the window with a problem and two buttons. It keeps no state: the caller supplies the
 * texts ready to show and does the work of both actions, and only the button labels are translated
 * here.
 */
import { SivoButton, SivoTypographyP } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { WindowShell } from "./WindowShell.tsx"

export interface BootstrapRecoveryScreenProps {
  /**
   * Lands on the alert element, which holds the texts but not the buttons.
   */
  readonly testId: string
  readonly title: string
  readonly description: string
  readonly onRetry: () => void
  readonly onSignOut: () => void
}

/** Says what keeps the app from starting, and offers the two ways on. */
export function BootstrapRecoveryScreen({
  testId,
  title,
  description,
  onRetry,
  onSignOut
}: BootstrapRecoveryScreenProps) {
  const t = useTranslations("desktopAuth")
  // The alert role leaves the buttons out, so that they are not announced as part of the problem.
  return (
    <WindowShell>
      <div data-testid={testId} role="alert">
        <h1 className="text-title-lg wrap-anywhere">{title}</h1>
        <SivoTypographyP variant="muted" className="mt-1.5 mb-6 wrap-anywhere">
          {description}
        </SivoTypographyP>
      </div>
      <div className="flex flex-wrap gap-2">
        <SivoButton size="lg" onClick={onRetry}>
          {t("tryAgain")}
        </SivoButton>
        <SivoButton size="lg" variant="ghost" onClick={onSignOut}>
          {t("signOut")}
        </SivoButton>
      </div>
    </WindowShell>
  )
}
