import type { ReactNode } from "react"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getTurnFailureNotice } from "./turnFailure.ts"

interface TurnFailureNoticeViewProps {
  readonly turnError: { readonly code: string | null; readonly message: string }
  /** What can be done about it. */
  readonly children?: ReactNode
}

/** Why a turn came to nothing, and what helps. */
export function TurnFailureNoticeView({ turnError, children }: TurnFailureNoticeViewProps) {
  const t = useTranslations("Code")
  const notice = getTurnFailureNotice(turnError.code, turnError.message)
  const { kind, titleKey, messageKey, nextStep, detail } = notice
  if (kind === "unknown" && detail && isTitle(detail)) {
    return (
      <SivoAlert status="warning" title={<bdi>{detail}</bdi>} className="-mx-hang wrap-anywhere">
        {children}
      </SivoAlert>
    )
  }
  return (
    <SivoAlert status="warning" title={t(titleKey)} className="-mx-hang">
      {/* Nothing is unknown where the runtime says what has happened. */}
      {(kind !== "unknown" || !detail) && (
        <p>
          {t(messageKey)} {t(`session.thread.turn_error.next_steps.${nextStep}`)}
        </p>
      )}
      {detail && (
        <p
          dir="auto"
          className="mt-1 max-h-40 overflow-y-auto wrap-anywhere whitespace-pre-wrap text-subtle"
        >
          {detail}
        </p>
      )}
      {children}
    </SivoAlert>
  )
}

/** Whether the runtime's own words say in a line what has happened. */
const isTitle = (detail: string): boolean => /^.{1,200}$/.test(detail.trim())
