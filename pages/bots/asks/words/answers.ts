import type { InboxAnswer, InboxItemOf, InboxQuestion } from "#shared/records/bots/InboxItem.ts"

type OneAnswer = Pick<InboxAnswer, "choice" | "text">

/** What somebody has answered so far to one question of a card. */
export interface QuestionDraft {
  readonly choice: string | null
  readonly text: string
}

export const EMPTY_DRAFT: QuestionDraft = { choice: null, text: "" }

/** All that a card asks. An item may carry one question or a list. */
export function questionsOf({
  question,
  questions,
  choices,
  allowText
}: InboxItemOf<"question">): readonly InboxQuestion[] {
  if (questions && questions.length > 0) return questions
  return question === undefined
    ? []
    : [{ question, choices: choices ?? [], allowText: allowText ?? true }]
}

/** Null for an answer without words. */
export function answerWords({ choice, text, answers }: InboxAnswer): string | null {
  const words = answers
    ? answers.map(answerWords).filter((one) => one !== null)
    : [choice, text].filter((one) => one !== null && one !== "")
  return words.join(answers ? " · " : " — ") || null
}

export interface AnsweredQuestion extends OneAnswer {
  readonly question: InboxQuestion
}

/** Each question with its answer. Null where they don't belong together. */
export function answeredQuestions(
  questions: readonly InboxQuestion[],
  answers: readonly OneAnswer[] | null | undefined
): readonly AnsweredQuestion[] | null {
  if (!answers || questions.length === 0 || answers.length !== questions.length) return null
  return questions.map((question, place) => {
    const { choice, text } = answers[place]!
    return { question, choice, text }
  })
}

/** Null for what is no answer to this question. */
export function toInboxAnswer(
  { choices, allowText }: Pick<InboxQuestion, "choices" | "allowText">,
  choice: string | null,
  text: string
): InboxAnswer | null {
  const words = text.trim() || null
  if (choice !== null && !choices.some(({ label }) => label === choice)) return null
  if (words !== null && !allowText) return null
  return choice === null && words === null ? null : { choice, text: words }
}

/** Null until all questions have their answers. */
export function toCardAnswer(
  questions: readonly InboxQuestion[],
  drafts: readonly QuestionDraft[]
): InboxAnswer | null {
  const answers: OneAnswer[] = []
  for (const [place, question] of questions.entries()) {
    const answer = answerOfDraft(question, drafts[place])
    if (!answer) return null
    answers.push(answer)
  }
  return { choice: null, text: null, answers }
}

/** Who has chosen means that, whatever they had written before. */
const answerOfDraft = (
  question: InboxQuestion,
  { choice, text }: QuestionDraft = EMPTY_DRAFT
): InboxAnswer | null => toInboxAnswer(question, choice, choice === null ? text : "")

/** Which question gets what somebody writes now. */
export function writingQuestionOf(
  questions: readonly InboxQuestion[],
  drafts: readonly QuestionDraft[],
  picked: number | null
): number | null {
  if (picked !== null && questions[picked]?.allowText) return picked
  const place = questions.findIndex(
    (question, index) => question.allowText && !answerOfDraft(question, drafts[index])
  )
  return place === -1 ? null : place
}

/** Takes the first choice wherever there is no answer yet. Null where that changes nothing. */
export function withRecommended(
  questions: readonly InboxQuestion[],
  drafts: readonly QuestionDraft[]
): readonly QuestionDraft[] | null {
  let hasFilled = false
  const filled = questions.map((question, place) => {
    const draft = drafts[place] ?? EMPTY_DRAFT
    const [first] = question.choices
    if (!first || answerOfDraft(question, draft)) return draft
    hasFilled = true
    return { ...draft, choice: first.label }
  })
  return hasFilled ? filled : null
}
