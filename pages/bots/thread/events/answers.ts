/*
 * Brings a user's answers into one shape, whether they come as structured data or as the text of a
 * wake tag. `eachAnswer` reads a list of parts, `answersTagBody` parses lines, and `answered`
 * joins such parts with the ask they belong to. Each gives null rather than an empty result, so
 * callers can test for null alone.
 */
import { field, list, text } from "./readers.ts"

export interface AnswerPart {
  readonly question: string
  readonly choice: string | null
  readonly text: string | null
}

/** What the user has answered, as the bot was told. */
export interface AnswerView {
  readonly kind: "answer"
  readonly inboxItemId: string
  readonly question: string
  readonly answer: { readonly choice: string | null; readonly text: string | null }
  /** Of an ask with several questions. */
  readonly answers?: readonly AnswerPart[]
  readonly document: string | null
  /** What the bot wanted to do on a website. */
  readonly computer?: unknown
}

/** Null when one of them has no question, or there is none. */
export function eachAnswer(value: unknown): readonly AnswerPart[] | null {
  const answers = list(value).flatMap((part): AnswerPart[] => {
    const question = text(field(part, "question"))
    if (question === null) return []
    return [{ question, choice: text(field(part, "choice")), text: text(field(part, "text")) }]
  })
  // It is all or nothing: if one of three parts lacks a question, 2 are left of 3 and the result
  // is null, not a shortened list.
  return answers.length === 0 || answers.length < list(value).length ? null : answers
}

/**
 * Neither pattern has the global flag, so `exec` and `test` keep no position between lines.
 */
const QUESTION_LINE = /^question (?<number>\d+): /
const LINE_AFTER_ANSWER = /^(?:question \d+: |note: |<\/inbox_answer)/

/** Answers as a wake tag writes them: "question 1: …", "answer 1: …", each over as many lines as it needs. */
export function answersTagBody(content: string | null): readonly AnswerPart[] | null {
  const answers: AnswerPart[] = []
  let asked: { readonly number: string; readonly lines: string[] } | null = null
  let answered: string[] | null = null
  // Stores a pair only when both halves are there; a question that never got its answer line is
  // dropped. The text can't tell a choice from typed words, so `choice` stays null.
  const close = (): void => {
    if (asked && answered) {
      const question = asked.lines.join("\n").trim()
      answers.push({ question, choice: null, text: answered.join("\n").trim() })
    }
    answered = null
  }
  for (const line of (content ?? "").split("\n")) {
    const opening = QUESTION_LINE.exec(line)
    // The number must match: under "question 1: ", a line with "answer 2: " counts as more of the
    // question.
    const answer: string | null = asked ? `answer ${asked.number}: ` : null
    // This comes before the branches below because the line that ends an answer may itself open
    // the next question. Clearing `asked` keeps a note and whatever follows it out of any
    // question.
    if (answered && LINE_AFTER_ANSWER.test(line)) {
      close()
      asked = null
    }
    // "question 1: Which?", "answer 1: Blue", "or green", "question 2: When?" gives the first
    // answer as "Blue" and "or green" on two lines, and then starts question 2.
    if (opening && !answered) {
      asked = { number: opening.groups!["number"]!, lines: [line.slice(opening[0].length)] }
    } else if (answered) answered.push(line)
    else if (asked && answer !== null && line.startsWith(answer)) {
      answered = [line.slice(answer.length)]
    } else asked?.lines.push(line)
  }
  close()
  return answers.length === 0 ? null : answers
}

export function answered(
  inboxItemId: string | null,
  question: string | null,
  choice: string | null,
  answerText: string | null,
  document: string | null,
  answers: readonly AnswerPart[] | null,
  computer?: unknown
): AnswerView | null {
  if (inboxItemId === null || question === null) return null
  // An ask without a choice, a text or parts has no answer to show.
  if (choice === null && answerText === null && answers === null) return null
  // `answers` and `computer` are left out when absent instead of being set to undefined; a
  // `computer` of null is kept.
  return {
    kind: "answer",
    inboxItemId,
    question,
    answer: { choice, text: answerText },
    ...(answers && { answers }),
    document,
    ...(computer !== undefined && { computer })
  }
}
