/*
 * Draws sent answers as pairs of question and answer in one box. An item brings either a list of
 * pairs or a single question with its answer, and both take the same path. The words of an answer
 * are those for the choice and the typed text, each starting a line of its own and either left out
 * when empty.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import { SentAt } from "../../../../talk/message-parts/index.ts"
import { MessageColumn } from "../../../../talk/messages/index.ts"
import type { AnswerPart } from "../../events/answers.ts"
import type { SideItem } from "../../rows/Wake.ts"
import type { ThreadCopy } from "../../words/useThreadCopy.ts"
import { useThreadHost } from "../ThreadHost.ts"
import { Quote, UserBox } from "./UserBox.tsx"

/** What the user has answered, each below what the bot had asked. */
export function UserAnswer({ item }: { readonly item: Extract<SideItem, { kind: "answer" }> }) {
  const t = useTranslations("Bots.thread")
  const { copy } = useThreadHost()
  // The default holds only when answers is undefined: the one question and its answer then make a
  // list of one. A list that is there wins over both.
  const { at, question, answer, answers = [{ question, ...answer }] } = item
  return (
    <MessageColumn isQuestion hasBar={false} aria-label={t("from_user")}>
      {at !== null && <SentAt date={new Date(at)} />}
      <UserBox>
        <dl className="grid gap-4">
          {answers.map((part, place) => (
            // One question may be asked twice, and sent answers never move.
            // oxlint-disable-next-line react/no-array-index-key
            <div key={place} className="grid gap-1">
              <dt className="text-muted">
                {part.question === "" ? copy.event.answered : <Quote text={part.question} />}
              </dt>
              <dd dir="auto" className="wrap-anywhere whitespace-pre-wrap">
                {wordsOf(part, copy)}
              </dd>
            </div>
          ))}
        </dl>
      </UserBox>
    </MessageColumn>
  )
}

/** Some choices want to be explained. */
const wordsOf = ({ choice, text }: AnswerPart, { event }: ThreadCopy): string =>
  [choice && event.choice(choice), text].filter(Boolean).join("\n")
