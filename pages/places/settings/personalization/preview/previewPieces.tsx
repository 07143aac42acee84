/*
 * Holds the parts the preview conversation is drawn from: a refresh button, the prompt as a bubble
 * and the answer as Markdown beside the logo. They keep no state; texts and the refresh callback
 * come in as props. The answer sits in a `FadeUp`, whose CSS animation starts when its element is
 * mounted, so a caller that wants it to play for a new text has to change the key.
 */
import type { ReactNode } from "react"
import {
  cn,
  IconArrowRotateClockwise,
  SivoChip,
  SivoChipIcon
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ChatLogo } from "../../../../parts/landing/index.ts"
import { SivoQuorvelMarkdown } from "../../../../parts/markdown/index.ts"

/**
 * The chip is a toggle used as a plain button: `pressed` stays false, and `onRefresh` ignores the
 * new state it is handed.
 */
export function PreviewHeader({ onRefresh }: { readonly onRefresh: () => void }) {
  const t = useTranslations("Personalization.preview")
  return (
    <div className="flex justify-end">
      <SivoChip pressed={false} onPressedChange={onRefresh} aria-label={t("refresh")}>
        <SivoChipIcon icon={IconArrowRotateClockwise} />
      </SivoChip>
    </div>
  )
}

export function PreviewPrompt({ content }: { readonly content: string }) {
  return (
    <p
      dir="auto"
      className="ms-auto w-fit max-w-11/12 rounded-md bg-muted px-3 py-2 text-ui-sm wrap-anywhere text-default"
    >
      {content}
    </p>
  )
}

export interface PreviewAnswerProps {
  readonly content: string
  readonly isDone: boolean
}

export function PreviewAnswer({ content, isDone }: PreviewAnswerProps) {
  return (
    <FadeUp className="flex items-start gap-3">
      <span aria-hidden className="shrink-0 pt-0.5">
        <ChatLogo size={18} />
      </span>
      <div className="min-w-0 flex-1 overflow-hidden text-ellipsis">
        <SivoQuorvelMarkdown isDone={isDone} components={components}>
          {content}
        </SivoQuorvelMarkdown>
      </div>
    </FadeUp>
  )
}

/**
 * Stands outside the component so that each render passes on the same object.
 */
const components = { hr: () => <hr className="my-3 border-default" /> }

export interface FadeUpProps {
  readonly className?: string | undefined
  readonly children?: ReactNode
}

/** Comes into its place from a little below. */
export function FadeUp({ className, children }: FadeUpProps) {
  return <div className={cn("animate-settle [--settle-from:10px]", className)}>{children}</div>
}
