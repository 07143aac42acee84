import type { ReactNode } from "react"
import {
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  useCopied
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  MessageAction,
  MessageInteractionContainer,
  MessageInteractionSection
} from "../../../../talk/messages/index.ts"

interface MessageActionsProps {
  readonly text: string
  /** Nothing can be done with what is still being written. */
  readonly isHidden?: boolean
  readonly children?: ReactNode
}

/** What can be done with a message, below it. */
export function MessageActions({ text, isHidden = false, children }: MessageActionsProps) {
  const t = useTranslations("Bots.thread")
  const [isCopied, setCopied] = useCopied()
  return (
    <MessageInteractionContainer isLastMessage={false} hide={isHidden}>
      <MessageInteractionSection className="-ms-1.5 gap-0.5">
        {children}
        {text !== "" && (
          <MessageAction
            icon={isCopied ? IconCheck : IconCopy}
            label={t(isCopied ? "copied" : "copy")}
            onClick={async () => setCopied(await copyTextToClipboard(text))}
          />
        )}
      </MessageInteractionSection>
    </MessageInteractionContainer>
  )
}
