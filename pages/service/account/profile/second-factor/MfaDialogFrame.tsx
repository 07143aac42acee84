/*
 * Draws the dialog around both second-factor flows and the steps they have in common: waiting for
 * the session check, the check having failed, and the prompt to sign in again. For the remaining
 * steps it adds only the title, and the children supply the content. It holds no state; opening,
 * closing and the step all belong to the caller.
 */
import type { ReactNode } from "react"
import {
  SivoDialog,
  SivoDialogContent,
  SivoDialogHeader,
  SivoDialogTitle,
  SivoLoaderCentered,
  SivoTypographyP
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ReauthPrompt } from "../ReauthPrompt.tsx"
import type { MfaStep } from "./mfaSteps.ts"

export interface MfaDialogFrameProps {
  readonly title: string
  readonly isOpen: boolean
  /**
   * Children are rendered at each step, so they must show nothing of their own at the shared ones.
   */
  readonly step: MfaStep
  readonly onClose: () => void
  readonly onReauth: () => void
  /** The steps of its own. */
  readonly children: ReactNode
}

/** What both dialogs share: the check before anything is asked, and how it can end. */
export function MfaDialogFrame({
  title,
  isOpen,
  step,
  onClose,
  onReauth,
  children
}: MfaDialogFrameProps) {
  const t = useTranslations("Shared.Account.mfa")
  // Only a change to closed is passed on, since opening is up to the caller.
  return (
    <SivoDialog open={isOpen} onOpenChange={(isNowOpen) => isNowOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogHeader>
          <SivoDialogTitle>{title}</SivoDialogTitle>
        </SivoDialogHeader>
        {step === "checking" && <SivoLoaderCentered aria-label={t("checking")} />}
        {step === "unavailable" && (
          <SivoTypographyP size="sm" role="alert">
            {t("unavailable")}
          </SivoTypographyP>
        )}
        {step === "reauth" && (
          <ReauthPrompt
            description={t("reauth.description")}
            confirmLabel={t("reauth.confirm")}
            onConfirm={onReauth}
          />
        )}
        {children}
      </SivoDialogContent>
    </SivoDialog>
  )
}
