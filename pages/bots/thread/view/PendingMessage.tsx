/*
 * Draws a message of the outbox as words of the user, with a status line and buttons beneath when
 * there is something to tell. useStatusLine finds the line from the status, the age of the message
 * and whether earlier ones wait; the component finds the buttons from the same status. Buttons
 * stand in the block of the line, so without a line there are none. Each button hands the
 * message's key and an action to the host.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MessageColumn } from "../../../talk/messages/index.ts"
import type { PendingUserItem } from "../items/ThreadItem.ts"
import { canTryAgain } from "../outbox/outbox.ts"
import {
  FLEETING_LINE_UNTIL_MS,
  SENDING_LINE_AFTER_MS,
  STILL_SENDING_AFTER_MS,
  useSendingClock
} from "../outbox/sendingClock.ts"
import { notSentCopy, passingCauseCopy } from "../words/outboxWords.ts"
import { UserWords } from "./messages/UserWords.tsx"
import { useThreadHost } from "./ThreadHost.ts"

/** What the thread doesn't have yet, and why. */
export function PendingMessage({ item }: { readonly item: PendingUserItem }) {
  const t = useTranslations("Bots.thread")
  const { onOutboxAction, writing } = useThreadHost()
  const { key, text, notes, content, status } = item.message
  const line = useStatusLine(item)
  // Here the column is no longer busy, and the line becomes an alert in the danger colour.
  const isStuck = status.kind !== "sending" && status.kind !== "accepted"
  // A message can still be "sending" and already have a cause. Only then is "try_now" offered;
  // "try_again" is left to canTryAgain.
  const hasFailed = status.kind === "sending" && status.cause !== null
  // A message that merely stands behind earlier ones has no cause, but it can be edited or
  // discarded, too.
  const isWaiting = hasFailed || (status.kind === "sending" && item.hasEarlierWaiting)
  return (
    <MessageColumn isQuestion hasBar={false} aria-label={t("from_user")} aria-busy={!isStuck}>
      <UserWords text={text} notes={notes} files={content} />
      {line !== null && (
        <div className="pt-2 text-ui-sm">
          <p
            role={isStuck ? "alert" : "status"}
            className={isStuck ? "wrap-anywhere text-danger" : "text-muted"}
          >
            {line}
          </p>
          {(isStuck || isWaiting) && (
            <div className="-ms-2.75 flex gap-1">
              {hasFailed && (
                <SivoButton variant="ghost" onClick={() => onOutboxAction(key, "try_now")}>
                  {t("outbox.try_now")}
                </SivoButton>
              )}
              {canTryAgain(status) && (
                <SivoButton variant="ghost" onClick={() => onOutboxAction(key, "try_again")}>
                  {t("outbox.try_again")}
                </SivoButton>
              )}
              <SivoButton variant="ghost" onClick={() => onOutboxAction(key, "edit")}>
                {t("outbox.edit")}
              </SivoButton>
              <SivoButton
                variant="ghost-muted"
                onClick={() => {
                  onOutboxAction(key, "discard")
                  writing.focus()
                }}
              >
                {t("outbox.discard")}
              </SivoButton>
            </div>
          )}
        </div>
      )}
    </MessageColumn>
  )
}

/** Null as long as there is nothing to say: most messages are there at once. */
function useStatusLine({ message, hasEarlierWaiting }: PendingUserItem): string | null {
  const t = useTranslations("Bots.thread.outbox")
  const { botName, copy } = useThreadHost()
  const now = useSendingClock([message])
  const { status, sentAt } = message
  switch (status.kind) {
    case "sending": {
      const age = now - sentAt
      // This null hides the buttons as well, even if there is a cause already.
      if (age < SENDING_LINE_AFTER_MS) return null
      // With a cause, or with earlier ones waiting, the plain words last only until
      // FLEETING_LINE_UNTIL_MS. With neither they stay however old the message gets, and change
      // just once, from "sending" to "still_sending".
      const isPassing =
        age < FLEETING_LINE_UNTIL_MS || (status.cause === null && !hasEarlierWaiting)
      if (isPassing) return t(age < STILL_SENDING_AFTER_MS ? "sending" : "still_sending")
      // Without a cause one gets here only if earlier messages wait; otherwise isPassing would
      // have been true.
      if (status.cause === null) return t("behind_others")
      return t("waits", {
        cause: passingCauseCopy(status.cause, botName, copy, hasEarlierWaiting)
      })
    }
    case "accepted":
      return status.delivery === "sent" ? null : t(`delivery.${status.delivery}`)
    case "refused":
      // An empty sentence falls back to the general words, too, which ?? would not do.
      return status.sentence || copy.sendError
    case "files_refused":
      return copy.sendErrorFileRefused(status.refusal.fileName, status.refusal.code)
    default:
      return t("not_sent", { reason: notSentCopy(status.reason, botName, copy, hasEarlierWaiting) })
  }
}
