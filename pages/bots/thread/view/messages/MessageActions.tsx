/*
 * Draws the bar below a message: whatever buttons the caller passes in, then the copy button, then
 * the time. Each of the three can be absent without the others, and isHidden is handed to the
 * container, which is rendered either way.
 */
import type { ReactNode } from "react"
import {
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  useCopied
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { formatsOf } from "../../../../parts/schedules/index.ts"
import {
  MessageAction,
  MessageInteractionContainer,
  MessageInteractionSection
} from "../../../../talk/messages/index.ts"
import { dayAndTime } from "../../words/dayAndTime.ts"
import { useThreadHost } from "../ThreadHost.ts"

interface MessageActionsProps {
  /**
   * What the copy button puts on the clipboard. An empty text leaves the button out.
   */
  readonly text: string
  /** When it was said, where nothing else tells. */
  readonly at?: number | null
  /** Nothing can be done with what is still being written. */
  readonly isHidden?: boolean
  readonly children?: ReactNode
}

/** What can be done with a message, below it. */
export function MessageActions({
  text,
  at = null,
  isHidden = false,
  children
}: MessageActionsProps) {
  const t = useTranslations("Bots.thread")
  const { copy } = useThreadHost()
  // setCopied gets what the copying returned, so icon and label follow its outcome and not the
  // mere press.
  const [isCopied, setCopied] = useCopied()
  // The time is tested against null and not for truth, so a time of 0 is drawn too.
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
        {at !== null && (
          <time
            dateTime={new Date(at).toISOString()}
            title={dayAndTime(at, copy)}
            className="px-1 text-ui-xs text-subtle"
          >
            {formatsOf(copy.style).ownTime.format(at)}
          </time>
        )}
      </MessageInteractionSection>
    </MessageInteractionContainer>
  )
}
