/*
 * Puts a tinted band with a dismiss button around the content it is given. The note that only the
 * viewer can see it stands above the first frame of a run, so neighbouring frames read as one
 * block. No state is kept here: the caller says which frame is first and does the dismissing.
 */
import type { ReactNode } from "react"
import { IconEye, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface PrivateFrameProps {
  /** Of those that stand together. */
  readonly isFirst: boolean
  /**
   * Belongs to this frame alone, so posts in one run are put away one by one.
   */
  readonly onDismiss: () => void
  readonly children: ReactNode
}

/** Around what nobody else can see. */
export function PrivateFrame({ isFirst, onDismiss, children }: PrivateFrameProps) {
  const t = useTranslations("Bots.room.private")
  return (
    <div className="relative bg-muted">
      {isFirst && (
        <p className="mx-auto flex w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] items-center gap-1.5 pt-2 text-ui-xs text-subtle">
          <IconEye aria-hidden size={14} />
          {t("only_you")}
        </p>
      )}
      {children}
      <div className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] pb-2">
        <SivoButton variant="ghost" size="sm" onClick={onDismiss} className="-ms-2.75">
          {t("dismiss")}
        </SivoButton>
      </div>
    </div>
  )
}
