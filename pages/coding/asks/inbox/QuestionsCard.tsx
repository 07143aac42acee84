/*
 * Lets the user answer all questions of one ask in a single card and send them together. The draft
 * belongs to the parent: each field reports its change upwards and gets the new answer back as a
 * prop. Only the wish to send is kept here, as `isChecked`. On sending, the first question without
 * an answer takes the focus and nothing goes out; otherwise the answers are built, checked against
 * the schema, matched to their options and passed to `onAnswer`.
 */
import { useRef, useState, type KeyboardEvent } from "react"
import {
  normalizeAskUserQuestions,
  type AskUserQuestion
} from "#shared/records/task-callbacks/index.ts"
import { CallbackAnswerSchema, type CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import {
  SivoBadge,
  SivoButton,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxDescription,
  SivoCheckboxLabel,
  SivoRadio,
  SivoRadioContainer,
  SivoRadioDescription,
  SivoRadioGroup,
  SivoRadioLabel,
  SivoTextarea
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  buildAnswerPayload,
  InteractionCard,
  QuestionContextMarkdown
} from "../../../talk/asking/index.ts"
import { resolveTypedAnswers, withOwnDescriptions } from "../questionOptions.ts"
import { useTrackRequestAnswer, type RequestPlace } from "../useTrackRequestAnswer.ts"
import { NO_ANSWER, type AskDraft, type DraftAnswer } from "./askDraft.ts"

export interface QuestionsCardProps {
  readonly callback: ChunkOf<"task_callback">
  readonly place: RequestPlace
  readonly draft: AskDraft
  /**
   * `question` is the position of the question as a string, such as "0", and not its text.
   */
  readonly onChange: (question: string, answer: DraftAnswer) => void
  readonly onAnswer: (answer: CallbackAnswer) => Promise<unknown>
}

/** All questions of an ask at once, for there is no composer that could take them one by one. */
export function QuestionsCard({ callback, place, draft, onChange, onAnswer }: QuestionsCardProps) {
  const t = useTranslations("Code.inbox.questions")
  const track = useTrackRequestAnswer(place)
  const card = useRef<HTMLElement>(null)
  // False until the first try to send, so that no one is told of gaps before. It stays true
  // afterwards, and each notice goes away as its question gets an answer.
  const [isChecked, setChecked] = useState(false)
  const questions = normalizeAskUserQuestions(withOwnDescriptions(callback).input["questions"])
  // A question that was not touched has no entry in the draft and reads as `NO_ANSWER`.
  const answerOf = (index: number): DraftAnswer => draft[index] ?? NO_ANSWER
  // Text of nothing but spaces is trimmed away, so it leaves the question open.
  const isOpen = (index: number): boolean => readTexts(answerOf(index)).length === 0

  const send = async (): Promise<void> => {
    // With three questions and only the second unanswered, this gives 1; with none unanswered, -1.
    const missing = questions.findIndex((_, index) => isOpen(index))
    setChecked(true)
    if (missing !== -1) {
      // Finds the fields by position, which needs one fieldset for each question, in the order of
      // `questions`. An extra fieldset inside one of them would shift the focus to the wrong
      // question.
      const fields = card.current?.querySelectorAll("fieldset")[missing]
      // Takes whichever comes first in the document, an enabled button or the text box.
      fields?.querySelector<HTMLElement>("button:enabled, textarea")?.focus()
      return
    }
    const answers = questions.map((question, index) => {
      // Holds at least one text, as the check above has returned for open questions. Options "A"
      // and "B" with " C " typed give ["A", "B", "C"] where several may be chosen; a single choice
      // sends just the first text.
      const texts = readTexts(answerOf(index))
      return buildAnswerPayload(question, question.multiSelect ? texts : texts[0]!)
    })
    // One typed answer among several is enough to count the whole ask as "typed".
    const isPicked = questions.every((_, index) => answerOf(index).text.trim() === "")
    track.trackQuestionSubmitted(isPicked ? "option" : "typed", questions.length)
    try {
      // Stands inside the `try` so that an answer the schema refuses ends in the same `catch` as
      // one that could not be delivered. The original callback is passed on, whose options still
      // carry their marks.
      const answer = CallbackAnswerSchema.parse({ canceled: false, answers })
      await onAnswer(resolveTypedAnswers(answer, callback))
      track.trackDone("question", true)
    } catch {
      // The inbox says so, wherever the user is by then.
      track.trackDone("question", false)
    }
  }
  const [first] = questions
  return (
    <InteractionCard
      ref={card}
      kind="question"
      className="max-h-none"
      title={
        <bdi>
          {questions.length === 1 ? first?.question : t("several", { count: questions.length })}
        </bdi>
      }
    >
      {questions.map((question, index) => (
        <QuestionFields
          // oxlint-disable-next-line react/no-array-index-key -- the same question may come twice
          key={index}
          question={question}
          isTitled={questions.length > 1}
          answer={answerOf(index)}
          isMissing={isChecked && isOpen(index)}
          onChange={(answer) => onChange(String(index), answer)}
          onSend={() => void send()}
        />
      ))}
      <SivoButton className="ms-auto" onClick={() => void send()}>
        {t("send")}
      </SivoButton>
    </InteractionCard>
  )
}

/** What was picked, then what was typed. */
const readTexts = ({ selected, text }: DraftAnswer): readonly string[] =>
  [...selected, text.trim()].filter(Boolean)

interface QuestionFieldsProps {
  readonly question: AskUserQuestion
  readonly isTitled: boolean
  readonly answer: DraftAnswer
  readonly isMissing: boolean
  readonly onChange: (answer: DraftAnswer) => void
  readonly onSend: () => void
}

/**
 * Draws one question with its options and a text box. In a single choice the two exclude each
 * other: picking clears the text, and typing clears the pick. Where several may be chosen, both
 * are kept and sent together.
 */
function QuestionFields({
  question,
  isTitled,
  answer,
  isMissing,
  onChange,
  onSend
}: QuestionFieldsProps) {
  const t = useTranslations("Code.inbox.questions")
  const { question: title, context, options, multiSelect = false } = question
  const sendByKey = (event: KeyboardEvent): void => {
    // Shift+Enter stays a line break, and an Enter that confirms a composed character, as in
    // Japanese input, must not send.
    if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    // A key held down is still kept from adding lines, but sends only once.
    if (!event.repeat) onSend()
  }
  return (
    <fieldset className="grid min-w-0 gap-2 not-first:mt-3">
      <legend className={isTitled ? "mb-1.5 font-medium wrap-anywhere" : "sr-only"}>
        <bdi>{title}</bdi>
      </legend>
      {context && <QuestionContextMarkdown content={context} />}
      {options.length > 0 &&
        (multiSelect ? (
          <SeveralOptions question={question} answer={answer} onChange={onChange} />
        ) : (
          <SivoRadioGroup
            aria-label={title}
            value={answer.selected[0] ?? ""}
            // In one's own words or in those of the agent.
            onValueChange={(option) => onChange({ selected: [option], text: "" })}
          >
            {options.map((option, place) => (
              <SivoRadioContainer key={option}>
                <SivoRadio value={option} />
                <SivoRadioLabel className="wrap-anywhere">
                  <OptionName question={question} place={place} />
                </SivoRadioLabel>
                <SivoRadioDescription>{question.optionDescriptions?.[place]}</SivoRadioDescription>
              </SivoRadioContainer>
            ))}
          </SivoRadioGroup>
        ))}
      <SivoTextarea
        rows={1}
        dir="auto"
        aria-label={t("own_words")}
        placeholder={t("own_words")}
        value={answer.text}
        onChange={({ target: { value: text } }) =>
          onChange({ selected: multiSelect || text === "" ? answer.selected : [], text })
        }
        onKeyDown={sendByKey}
        className="field-sizing-content max-h-40 min-h-8 resize-none"
      />
      {isMissing && (
        <p role="alert" className="text-danger">
          {t("open")}
        </p>
      )}
    </fieldset>
  )
}

type OptionsProps = Pick<QuestionFieldsProps, "question" | "answer" | "onChange">

const SeveralOptions = ({ question, answer, onChange }: OptionsProps) =>
  question.options.map((option, place) => (
    <SivoCheckboxContainer key={option}>
      <SivoCheckbox
        checked={answer.selected.includes(option)}
        onCheckedChange={(isOn) => {
          // Taking the option out first keeps it from being listed twice. The order is that of
          // ticking: with ["A", "B"], unticking A and ticking it again gives ["B", "A"].
          const others = answer.selected.filter((one) => one !== option)
          onChange({ ...answer, selected: isOn === true ? [...others, option] : others })
        }}
      />
      <SivoCheckboxLabel className="wrap-anywhere">
        <OptionName question={question} place={place} />
      </SivoCheckboxLabel>
      <SivoCheckboxDescription>{question.optionDescriptions?.[place]}</SivoCheckboxDescription>
    </SivoCheckboxContainer>
  ))

interface OptionNameProps {
  readonly question: AskUserQuestion
  readonly place: number
}

/**
 * `place` is the index shared by `options` and `recommendedOptions`, so both lists must keep the
 * same order.
 */
function OptionName({ question, place }: OptionNameProps) {
  const t = useTranslations("Code.inbox.questions")
  return (
    <>
      <bdi>{question.options[place]}</bdi>
      {question.recommendedOptions?.[place] && (
        <SivoBadge color="green" className="ms-2">
          {t("recommended")}
        </SivoBadge>
      )}
    </>
  )
}
