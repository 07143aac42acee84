import { useTranslations } from "../../../base/i18n/index.ts"
import { TextMessagePart } from "../../../talk/message-parts/index.ts"
import {
  MessageColumn,
  MessageInteractionContainer,
  MessageInteractionSection,
  MessageStatus
} from "../../../talk/messages/index.ts"
import type { Wake } from "../rows/Wake.ts"
import { liveOf } from "../rows/wakes.ts"
import { failureWords } from "../words/failureWords.ts"
import { CopyButton } from "./CopyButton.tsx"
import { FileCards } from "./FileCards.tsx"
import { HandOffRows } from "./HandOffRows.tsx"
import { FailureNotice } from "./SideNote.tsx"
import { useThreadHost } from "./ThreadHost.ts"
import { WakeHeader } from "./WakeHeader.tsx"

/** What the bot did about what had woken it. */
export function WakeView({ id, wake }: { readonly id: string; readonly wake: Wake }) {
  const t = useTranslations("Bots.thread")
  const { botName, copy } = useThreadHost()
  const { steps, replies, handoffs, failure, writtenPaths, isRunning } = wake
  const text = replies
    .map((reply) => reply.text)
    .filter(Boolean)
    .join("\n\n")
  const live = isRunning ? liveOf(steps, replies, handoffs, isRunning) : null
  return (
    <MessageColumn
      isQuestion={false}
      hasBar
      tabIndex={-1}
      aria-label={t("from_bot", { bot: botName })}
      aria-busy={isRunning}
      data-turn-id={id}
      data-message-id={replies.at(-1)?.id ?? id}
    >
      <div className="relative flex flex-col gap-3.5">
        <WakeHeader wake={wake} />
        {replies.map((reply) => (
          <TextMessagePart
            key={reply.id}
            part={{ type: "text", text: reply.text } as never}
            isActive={reply.isStreaming}
          />
        ))}
        <HandOffRows handoffs={[...replies.flatMap((reply) => reply.handoffs), ...handoffs]} />
        <FileCards files={writtenPaths.map((path) => ({ name: path.split("/").at(-1)! }))} />
        {failure && <FailureNotice words={failureWords(failure, botName, copy)} />}
        {live && (
          <MessageStatus>
            {live.kind === "tool"
              ? live.label
              : live.kind === "starting"
                ? copy.tool("start_thread", "running", live.title)
                : copy.working}
          </MessageStatus>
        )}
      </div>
      <MessageInteractionContainer isLastMessage={false} hide={isRunning || text === ""}>
        <MessageInteractionSection className="-ms-1.5 gap-0.5">
          <CopyButton text={text} />
        </MessageInteractionSection>
      </MessageInteractionContainer>
    </MessageColumn>
  )
}
