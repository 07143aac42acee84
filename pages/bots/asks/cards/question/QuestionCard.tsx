/*
 * Shows the questions of one ask in a card, collects a draft for each and sends them together.
 * Drafts live in the controls that come in as props, and a change goes through keep, which saves
 * the new list and also returns it. Callers pass that list on to goOn or send, because the drafts
 * of the running render are already old by then. A single question is sent as soon as it is
 * answered; with several, the focus moves to an open question or to the send button. Own words are
 * written in the card, or in a composer that is claimed through the context.
 */
import { useContext, useRef, useState, type KeyboardEvent } from "react"
import { flushSync } from "react-dom"
import type { InboxItemOf, InboxQuestion } from "#shared/records/bots/InboxItem.ts"
import { MAX_INBOX_ANSWER_LENGTH } from "#shared/service/bots/inbox.ts"
import {
  findTabStops,
  SivoButton,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { useShowBrowserView } from "../../../../panels/browser/index.ts"
import { InteractionCard, QuestionContextMarkdown } from "../../../../talk/asking/index.ts"
import { useBotId } from "../../../procedures/index.ts"
import { AskClaimsContext } from "../../tray/AskClaims.ts"
import {
  EMPTY_DRAFT,
  questionsOf,
  toCardAnswer,
  withRecommended,
  writingQuestionOf,
  type QuestionDraft
} from "../../words/answers.ts"
import { computerAskWords } from "../../words/browserSteps.ts"
import { titleText } from "../../words/itemText.ts"
import { toInboxText } from "../../words/splitTexts.ts"
import { useAskTexts } from "../../words/useAskTexts.ts"
import type { AskCardProps } from "../AskCardProps.ts"
import { SiteRow } from "../browser/SiteRow.tsx"
import { Quotable } from "../Quotable.tsx"
import type { AskControls } from "../useAskControls.ts"
import { ChoiceList } from "./ChoiceList.tsx"
import { OwnWords } from "./OwnWords.tsx"

export interface QuestionCardProps extends AskControls {
  readonly ask: Pick<AskCardProps<InboxItemOf<"question">>, "item">
}

/** One question or several: all in one card, and answered together. */
export function QuestionCard({
  ask,
  draft,
  change,
  isBusy,
  stateOf,
  sendAnswer
}: QuestionCardProps) {
  const t = useAskTexts()
  const card = useRef<HTMLElement>(null)
  // Lets goOn put the focus here once no question is open.
  const sendButton = useRef<HTMLElement>(null)
  /** The question whose field for an answer of one's own was opened. */
  const [writing, setWriting] = useState<number | null>(null)
  // If set, the ask is about the bot's browser, and the choices that came with the item are not
  // used.
  const { computerAsk } = ask.item
  const done = t("computer_ask.done")
  // A computer ask becomes an ordinary question with one choice and a text field, so the rest of
  // the card needs no second path for it.
  const questions: readonly InboxQuestion[] = computerAsk
    ? [{ question: ask.item.question ?? "", choices: [{ label: done }], allowText: true }]
    : questionsOf(ask.item)
  // Saved answers may be fewer than the questions. The gaps are filled, so drafts has an entry at
  // each place and can be indexed by it.
  const drafts = questions.map((_, place) => draft.answers[place] ?? EMPTY_DRAFT)
  // Falsy as long as the drafts don't make a full answer, which keeps the send button disabled.
  const whole = toCardAnswer(questions, drafts)
  // Offered for several questions only. With a single one, taking a choice is just as quick.
  const recommended = questions.length > 1 ? withRecommended(questions, drafts) : null
  const isSingle = questions.length === 1

  const keep = (place: number, one: QuestionDraft): readonly QuestionDraft[] => {
    // A copy with one place replaced. The list of this render stays as it was.
    const next = drafts.with(place, one)
    change({ answers: [...next] })
    return next
  }
  const send = async (latest: readonly QuestionDraft[]): Promise<boolean> => {
    // Built again from the list that was passed in, since whole belongs to the drafts of the last
    // render.
    const answers = toCardAnswer(questions, latest)?.answers
    if (!answers) return false
    const [first] = answers
    // Several answers travel as a list, with choice and text empty beside it. A single one is sent
    // as its own choice and text.
    if (!isSingle) return sendAnswer({ choice: null, text: null, answers })
    // The bot's browser is given back in words.
    if (computerAsk) return sendAnswer({ choice: null, text: first!.choice ?? first!.text })
    return sendAnswer(first!)
  }
  /** To the next question without an answer, or to the end. */
  const goOn = (latest: readonly QuestionDraft[]): void => {
    if (isSingle) {
      void send(latest)
      return
    }
    // Each question is tested alone, from the top. With the first and third of three answered,
    // this gives 1, so the focus goes back to the second. If none is open it gives -1.
    const open = questions.findIndex((question, at) => !toCardAnswer([question], [latest[at]!]))
    if (open === -1) sendButton.current?.focus()
    else focusQuestion(card.current, open)
  }
  const claims = useContext(AskClaimsContext)
  // A text typed by the user clears the choice, so a question isn't answered by both. Picking a
  // choice, on the other hand, leaves the text in the draft.
  const keepWords = useSivoStableCallback((place: number, text: string) =>
    keep(place, { choice: null, text })
  )
  const takeWords = useSivoStableCallback(async (place: number, text: string) => {
    // The button that sends takes the focus only once there is something to send.
    const latest = flushSync(() => keepWords(place, text))
    // For one question the caller learns whether the answer was taken. With several, the words are
    // only kept and the result is true before anything is sent.
    if (isSingle) return send(latest)
    goOn(latest)
    return true
  })
  /** Where an answer of one's own is written: in the page's composer, if it takes answers. */
  const write = (place: number): void => {
    // Without claims the field is in this card. It has to be rendered before it can be focused,
    // hence the flushSync.
    if (!claims) {
      flushSync(() => setWriting(place))
      focusQuestion(card.current, place, "textarea")
      return
    }
    const { question } = questions[place]!
    const answer = {
      question: titleText(toInboxText(question).headline),
      text: drafts[place]!.text,
      // Words typed elsewhere end up in the same draft, so the card shows them and can send them
      // with the other answers.
      onChange: (text: string) => void keepWords(place, text),
      onAnswer: async (text: string) => takeWords(place, text)
    }
    flushSync(() => claims.claims.claim({ cardId: claims.cardId, answer }))
  }
  // Spreading the old draft keeps words that were written before the choice was taken.
  const take = (place: number, choice: string): void =>
    goOn(keep(place, { ...drafts[place]!, choice }))
  const followKeys = (event: KeyboardEvent<HTMLElement>): void => {
    const target = event.target as HTMLElement
    // In a text field, letters and digits are text. Combinations with Ctrl, Meta or Alt are left
    // to the browser and the app.
    if (event.ctrlKey || event.metaKey || event.altKey || target.matches("textarea")) return
    // Undefined if the key was pressed outside of the questions, for example on the card itself or
    // the send button.
    const asked = target.closest<HTMLElement>("[data-question]")?.dataset["question"]
    // Digits then count for the first question, whereas the letter below passes null to say that
    // no question was meant.
    const place = Number(asked ?? 0)
    // Matches one letter of any script. Names such as Enter or Tab are longer and don't match.
    const written = /^\p{L}$/u.test(event.key)
      ? writingQuestionOf(questions, drafts, asked === undefined ? null : place)
      : null
    // Key 2 reads choices[1]. If the question has fewer choices, the result is undefined and the
    // key does nothing.
    const choice = /^[1-9]$/.test(event.key) && questions[place]?.choices[Number(event.key) - 1]
    if (choice) {
      event.preventDefault()
      // The key is used up even while an answer is being sent, but it changes nothing then.
      if (!isBusy) take(place, choice.label)
    } else if (written !== null && !isBusy) {
      // The letter follows the focus.
      write(written)
    } else if (event.key === "ArrowDown" && target === event.currentTarget) {
      // Reached only with the focus on the card itself. Inside a choice list the arrows belong to
      // the list.
      event.preventDefault()
      focusQuestion(card.current, 0)
    }
  }

  return (
    <InteractionCard
      ref={card}
      kind="question"
      title={
        <bdi>
          {computerAsk
            ? computerAskWords(computerAsk, t).title
            : isSingle
              ? titleText(toInboxText(questions[0]!.question).headline)
              : t("card.questions", { count: questions.length })}
        </bdi>
      }
      onKeyDown={followKeys}
    >
      {computerAsk && (
        <>
          {computerAsk.site !== null && <SiteRow site={computerAsk.site} isLive />}
          <p className="text-muted">{t("computer_ask.explain")}</p>
          <ShowBrowserButton />
        </>
      )}
      {questions.map(({ question, choices, allowText }, place) => {
        const { headline: firstLine, details } = toInboxText(question)
        const headline = titleText(firstLine)
        // The assertion holds because drafts is built from the same questions, place by place.
        const { choice, text } = drafts[place]!
        return (
          <div
            // oxlint-disable-next-line react/no-array-index-key -- the same question may come twice
            key={place}
            data-question={place}
            className={isSingle ? "grid gap-2" : "grid gap-2 border-t border-default pt-3"}
          >
            {!isSingle && <h3 className="font-medium wrap-anywhere">{<bdi>{headline}</bdi>}</h3>}
            {details && (
              <Quotable>
                <QuestionContextMarkdown content={details} />
              </Quotable>
            )}
            {choices.length > 0 && (
              <ChoiceList
                label={headline}
                choices={choices}
                chosen={choice}
                isDisabled={isBusy}
                onPick={(picked) => keep(place, { choice: picked, text })}
                onTake={(picked) => take(place, picked)}
              />
            )}
            {allowText && (
              <OwnWords
                isOpen={!claims && (choices.length === 0 || writing === place || text !== "")}
                text={text}
                label={choices.length === 0 ? headline : t("card.own_words")}
                isBusy={isBusy}
                onChange={(words) => keep(place, { choice: null, text: words })}
                onOpen={() => write(place)}
                onDone={() => goOn(drafts)}
              />
            )}
          </div>
        )
      })}
      <div className="flex flex-wrap items-center gap-2">
        {recommended && (
          <SivoButton
            variant="ghost"
            isDisabled={isBusy}
            onClick={() => {
              // Both steps use the recommended list, as drafts doesn't have these answers yet.
              // Nothing is sent: the button exists only for several questions, so goOn just moves
              // the focus.
              change({ answers: [...recommended] })
              goOn(recommended)
            }}
          >
            {t("card.take_recommended")}
          </SivoButton>
        )}
        <SivoButton
          ref={sendButton}
          {...stateOf("main")}
          isDisabled={!whole || isTooLong(drafts)}
          onClick={() => void send(drafts)}
          className="ms-auto"
        >
          {t(isSingle ? "card.send_answer" : "card.send_answers")}
        </SivoButton>
      </div>
      {isTooLong(drafts) && (
        <p role="alert" className="text-danger">
          {t("write.too_long")}
        </p>
      )}
    </InteractionCard>
  )
}

/** Leads to the browser that waits, where the page can show it. */
function ShowBrowserButton() {
  // The hooks run before show is tested, since their order must not depend on it.
  const t = useAskTexts()
  const botId = useBotId()
  const show = useShowBrowserView()
  return (
    show && (
      <SivoButton
        variant="secondary"
        className="justify-self-start"
        onClick={() => show({ botId })}
      >
        {t("computer_ask.show")}
      </SivoButton>
    )
  )
}

/**
 * Words beside a chosen answer don't count, however long they are. A text of exactly the maximum
 * length still passes.
 */
const isTooLong = (drafts: readonly QuestionDraft[]): boolean =>
  drafts.some(({ choice, text }) => choice === null && text.length > MAX_INBOX_ANSWER_LENGTH)

/**
 * Moves the focus into one question, to the first tab stop that matches field, or else to its last
 * button.
 */
function focusQuestion(
  card: HTMLElement | null,
  place: number,
  field = "[role=radio], textarea"
): void {
  // The place is matched against the data-question attribute that the card sets on each question.
  const question = card?.querySelector(`[data-question="${place}"]`)
  // What the question says may have buttons, too. The one that opens a field comes after them.
  const target = findTabStops(question, field)[0] ?? findTabStops(question, "button").at(-1)
  // If neither search finds something, the focus stays where it is.
  target?.focus()
}
