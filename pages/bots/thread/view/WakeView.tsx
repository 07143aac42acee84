/*
 * Draws one wake of a bot as a single message column. The wake brings steps, replies, hand-offs
 * and a failure as data, while names, wording and openers come from the thread host. The replies
 * are drawn one by one, but their joined text is what the action bar below copies and quotes.
 * While the wake runs, a status line can close the column and the action bar is hidden.
 */
import { Fragment } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { TextMessagePart } from "../../../talk/message-parts/index.ts"
import { MessageColumn, MessageStatus } from "../../../talk/messages/index.ts"
import { QuoteButton } from "../quotes/QuoteButton.tsx"
import { linkedDocumentPaths } from "../rows/links.ts"
import { previewText } from "../rows/previewText.ts"
import type { Wake, WakeReply } from "../rows/Wake.ts"
import { liveOf } from "../rows/wakes.ts"
import { connectorCallTitle } from "../words/connectorCallTitle.ts"
import { failureWords } from "../words/failureWords.ts"
import { FileCards } from "./cards/FileCards.tsx"
import { HandOffRows } from "./cards/HandOffRows.tsx"
import { botMarkdownComponents } from "./messages/botMarkdown.tsx"
import { MessageActions } from "./messages/MessageActions.tsx"
import { FailureNotice } from "./SideNote.tsx"
import { useThreadHost } from "./ThreadHost.ts"
import { WakeHeader } from "./traces/WakeHeader.tsx"

/** What the bot did about what had woken it. */
export function WakeView({ id, wake }: { readonly id: string; readonly wake: Wake }) {
  const t = useTranslations("Bots.thread")
  const { botName, copy, writing, onOpenDocument, onOpenApp } = useThreadHost()
  // repliesBeforeFailure is a place among the replies. With three replies and a value of 1, the
  // failure notice stands between the first and the second; with 3 it comes after the last reply
  // and the cards. A place inside the list is below its length, so the notice can't be drawn
  // twice.
  const { steps, replies, handoffs, failure, repliesBeforeFailure, isRunning } = wake
  // Empty replies are left out before joining, so "A", "", "B" gives two paragraphs with no extra
  // gap. When nothing is left, the text is empty and the action bar stays hidden even after the
  // run.
  const text = replies
    .map((reply) => reply.text)
    .filter((words) => words !== "")
    .join("\n\n")
  // Without replies, the time is that of the wake itself.
  const saidAt = replies.at(-1)?.at ?? wake.at
  const documents = unlinkedWrittenPaths(wake.writtenPaths, replies)
  const failed = failure && <FailureNotice words={failureWords(failure, botName, copy)} />
  // Steps without an app give an empty list, which flatMap drops. The buttons also need onOpenApp
  // from the host.
  const apps = steps.flatMap((step) => (step.kind === "tool" && step.app ? [step.app] : []))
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
        {replies.map((reply, place) => (
          <Fragment key={reply.id}>
            {place === repliesBeforeFailure && failed}
            {writing.quotes.renderQuotable({
              message: { id, role: "assistant", at: reply.at },
              children: (
                <TextMessagePart
                  part={{ type: "text", id: reply.id, text: reply.text }}
                  isActive={reply.isStreaming}
                  components={botMarkdownComponents}
                />
              )
            })}
          </Fragment>
        ))}
        {onOpenApp && apps.length > 0 && (
          <div className="-ms-1 flex flex-wrap gap-2">
            {apps.map((app) => (
              <SivoButton
                key={app.callId}
                variant="secondary"
                size="sm"
                onClick={() => onOpenApp(app)}
              >
                {t("open_app", { title: app.title })}
              </SivoButton>
            ))}
          </div>
        )}
        <HandOffRows handoffs={[...replies.flatMap((reply) => reply.handoffs), ...handoffs]} />
        <FileCards
          files={documents.map((path) => ({ name: path.split("/").at(-1)!, path }))}
          label={t("documents", { bot: botName })}
          testId="oska-artifact-card"
          className="-mx-hang"
          onOpen={onOpenDocument}
        />
        {repliesBeforeFailure === replies.length && failed}
        {isRunning && <LiveLine live={liveOf(steps, replies, handoffs, isRunning)} />}
      </div>
      <MessageActions text={text} at={saidAt} isHidden={isRunning || text === ""}>
        <QuoteButton
          onQuote={() =>
            writing.quotes.quoteMessage({ id, role: "assistant", at: saidAt }, previewText(text))
          }
        />
      </MessageActions>
    </MessageColumn>
  )
}

/** What a reply already leads to needs no card. */
function unlinkedWrittenPaths(
  paths: readonly string[],
  replies: readonly Pick<WakeReply, "text">[]
): readonly string[] {
  // The links of all replies are gathered first, so it doesn't matter which reply names a path.
  // With a.md and b.md written and a reply that links a.md, only b.md gets a card.
  const linked = new Set(replies.flatMap(({ text }) => linkedDocumentPaths(text)))
  return paths.filter((path) => !linked.has(path))
}

function LiveLine({ live }: { readonly live: ReturnType<typeof liveOf> }) {
  const { copy } = useThreadHost()
  switch (live?.kind) {
    // Both null and undefined end up here, since live?.kind is undefined for either.
    case undefined:
      return null
    case "tool":
      return <MessageStatus>{live.label}</MessageStatus>
    case "connector":
      return <MessageStatus>{connectorCallTitle(live.connector)}</MessageStatus>
    case "starting":
      return <MessageStatus>{copy.tool("start_thread", "running", live.title)}</MessageStatus>
    case "thinking":
      return <MessageStatus>{copy.working}</MessageStatus>
  }
}
