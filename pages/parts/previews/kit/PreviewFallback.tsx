/*
 * Puts a message and, when openOutside is given, a button after it that calls it. The fragment
 * adds no box of its own, so the surrounding element lays both out: PartBar in a wrapping row,
 * PreviewFailure in a centred column.
 */
import type { ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PreviewProps } from "../PreviewProps.ts"
import { PreviewFallbackButton } from "./PreviewFallbackButton.tsx"
import { PreviewMessage, type PreviewMessageProps } from "./PreviewMessage.tsx"

export interface PreviewFallbackProps
  extends Pick<PreviewProps, "openOutside">, Pick<PreviewMessageProps, "kind"> {
  readonly children: ReactNode
}

/** Says what a preview can't show, and offers the program that can. */
export function PreviewFallback({ kind, openOutside, children }: PreviewFallbackProps) {
  const t = useTranslations("Previews")
  return (
    <>
      <PreviewMessage kind={kind}>{children}</PreviewMessage>
      {openOutside && (
        <PreviewFallbackButton variant="secondary" onClick={openOutside}>
          {t("open_outside")}
        </PreviewFallbackButton>
      )}
    </>
  )
}
