/*
 * Renders an ask that has ended: its outcome, a title where the kind needs one, what was asked,
 * and any draft its user never got to send. AskRecord draws the first parts from the item; the
 * draft is looked up by bot and ask through useAskDraft. KeptWords compares that draft with the
 * written answer, and KeptText shows it with a copy button and drops it when the record goes away.
 */
import { useEffect, useState, type ReactNode } from "react"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import {
  copyTextToClipboard,
  IconCheck,
  IconCircleCheck,
  IconCircleMinus,
  IconCopy,
  SivoButton,
  useCopied
} from "../../../base/design-system/index.ts"
import { useNow } from "../../../base/i18n/index.ts"
import { settledWhen, useInboxCopy } from "../../../parts/inbox/index.ts"
import { QuestionContextMarkdown } from "../../../talk/asking/index.ts"
import { answeredQuestions, answerWords, questionsOf } from "../words/answers.ts"
import { approvalTaskTitle } from "../words/approvals.ts"
import { titleText, trayRowTitle } from "../words/itemText.ts"
import { outcomeOf, outcomeToneOf, type OutcomeWords } from "../words/outcomes.ts"
import { toInboxText } from "../words/splitTexts.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import { approvalDetailsOf } from "./approval/approvalDetails.ts"
import { ApprovalDetailsList } from "./approval/ApprovalDetailsList.tsx"
import type { AskCardProps } from "./AskCardProps.ts"
import { useAskDraft, wordsOfDraft } from "./askDraft.ts"
import { HireJob } from "./hire/HireCard.tsx"
import { PluginList } from "./PluginCard.tsx"

export type AskRecordProps = Pick<AskCardProps, "botId" | "botName" | "item" | "write">

/** What was asked, and what became of it. */
export function AskRecord({ botId, botName, item, write }: AskRecordProps) {
  const t = useAskTexts()
  const copy = useInboxCopy()
  // Renewed once a minute, so that the words made from settledAt keep up while the record stays
  // open.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  // Questions and notices get no title line, because Asked prints their own text below.
  return (
    <div className="grid gap-4 px-hang text-ui-sm">
      <RecordOutcome isDone={outcomeToneOf(item) === "done"} words={outcomeOf(item, t)}>
        {item.settledAt != null && (
          <span className="text-muted"> · {settledWhen(item.settledAt, now, copy)}</span>
        )}
      </RecordOutcome>
      {item.kind !== "notice" && item.kind !== "question" && (
        <p className="font-medium wrap-anywhere">
          <bdi>
            {item.kind === "approval"
              ? approvalTaskTitle(item, botName, t)
              : trayRowTitle(item, botName, t)}
          </bdi>
        </p>
      )}
      <Asked item={item} />
      {/* Their own answer is on its way, or there. */}
      {write?.state !== "sending" && write?.state !== "sent" && (
        <KeptWords botId={botId} item={item} />
      )}
    </div>
  )
}

export interface RecordOutcomeProps {
  /**
   * Picks only the icon and its colour. The icon is hidden from screen readers, so the words must
   * tell the outcome by themselves.
   */
  readonly isDone: boolean
  /**
   * In order: a string stands as it is, an object with strong is set heavier. The strong text is
   * also its React key, so it has to differ from the other strong parts of one outcome.
   */
  readonly words: OutcomeWords
  readonly children?: ReactNode
}

export function RecordOutcome({ isDone, words, children }: RecordOutcomeProps) {
  const Icon = isDone ? IconCircleCheck : IconCircleMinus
  return (
    <p className="flex gap-2 text-ui-md">
      <Icon
        size={16}
        aria-hidden
        className={isDone ? "mt-0.5 shrink-0 text-success" : "mt-0.5 shrink-0 text-subtle"}
      />
      <span dir="auto" className="[text-align:-webkit-match-parent] min-w-0 wrap-anywhere">
        {words.map((part) =>
          typeof part === "string" ? (
            part
          ) : (
            <b key={part.strong} className="font-medium">
              {part.strong}
            </b>
          )
        )}
        {children}
      </span>
    </p>
  )
}

function Asked({ item }: { readonly item: InboxItem }) {
  const t = useAskTexts()
  switch (item.kind) {
    case "question": {
      const questions = questionsOf(item)
      // An answer that has a list in answers gives that list; one without it is wrapped as a list
      // of one. No answer at all becomes null.
      const answers = item.answer?.answers ?? (item.answer ? [item.answer] : null)
      // Read by position below: answered[place] belongs to questions[place], so both must keep the
      // same order.
      const answered = answeredQuestions(questions, answers)
      return (
        <dl className="grid gap-3">
          {questions.map(({ question }, place) => (
            // oxlint-disable-next-line react/no-array-index-key -- the same question may come twice
            <div key={place} className="wrap-anywhere">
              <dt dir="auto" className="[text-align:-webkit-match-parent] text-muted">
                {titleText(toInboxText(question).headline)}
              </dt>
              <dd dir="auto" className="[text-align:-webkit-match-parent] whitespace-pre-wrap">
                {answered && answerWords(answered[place]!)}
              </dd>
            </div>
          ))}
        </dl>
      )
    }
    case "approval":
      // The same details as on the card that asked, but without an end mark, as nothing is left to
      // decide.
      return <ApprovalDetailsList {...approvalDetailsOf(item, t)} reason={item.reason} />
    case "hire":
      return <HireJob item={item} />
    case "plugin":
      return <PluginList plugin={item.plugin} />
    case "notice":
      return <QuestionContextMarkdown content={item.text} className="max-h-none text-default" />
    case "project":
      return item.project.goal ? (
        <p
          dir="auto"
          className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap"
        >
          {showHiddenCharacters(item.project.goal)}
        </p>
      ) : null
    // Other kinds, a connect ask among them, add nothing here: the title line already says what
    // they were about.
    default:
      return null
  }
}

export type KeptWordsProps = Pick<AskRecordProps, "botId" | "item">

/** What somebody had begun to answer when the ask ended without them. It goes with its record. */
export function KeptWords({ botId, item }: KeptWordsProps) {
  const { isLoaded, readDraft, dropDraft } = useAskDraft(botId, item.inboxItemId)
  // Nothing shows until the draft has loaded; it then appears in a later render.
  const draft = isLoaded ? readDraft() : null
  const words = draft && wordsOfDraft(draft)
  // They may have arrived just before the app ended, or with the second try.
  return words && words !== writtenWordsOf(item) ? (
    <KeptText words={words} onGone={dropDraft} />
  ) : null
}

/**
 * Puts the written answer into the shape of a draft and through the same wordsOfDraft, so that
 * both strings can be compared exactly. Null where the item has no answer, and then whatever words
 * the draft holds are shown.
 */
function writtenWordsOf(item: InboxItem): string | null {
  const answer = "answer" in item ? item.answer : null
  if (!answer) return null
  // Choices are blanked, so only typed words are compared. Written texts of "blue" and null become
  // "blue" and "".
  const answers = (answer.answers ?? [answer]).map(({ text }) => ({
    choice: null,
    text: text ?? ""
  }))
  return wordsOfDraft({ answers, words: "" })
}

interface KeptTextProps {
  readonly words: string
  readonly onGone: () => void
}

function KeptText({ words, onGone }: KeptTextProps) {
  const t = useAskTexts()
  // Held from the first render, so that what is shown and what is copied stay the same even if the
  // prop changes.
  const [text] = useState(words)
  const [isCopied, setCopied] = useCopied()
  // The effect does nothing but return onGone as its cleanup: the draft is dropped when this text
  // goes away, not when it appears. Cleanup also runs when onGone changes, so the callback needs a
  // stable identity, or the draft would be dropped while still on screen.
  useEffect(() => onGone, [onGone])
  return (
    <section aria-label={t("record.kept")} className="grid justify-items-start gap-1">
      <h3 className="text-ui-xs text-subtle">{t("record.kept")}</h3>
      <p
        dir="auto"
        className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap select-text"
      >
        {text}
      </p>
      <SivoButton
        variant="secondary"
        size="xs"
        icon={isCopied ? IconCheck : IconCopy}
        onClick={async () => setCopied(await copyTextToClipboard(text))}
      >
        {t("record.copy")}
      </SivoButton>
    </section>
  )
}
