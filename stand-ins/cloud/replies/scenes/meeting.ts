import type { MeetingLine, MeetingWords } from "../../meetings/readMeetingWords.ts"
import type { Scene } from "./Scene.ts"

const MAX_LINES = 5

/** Answers with what was said in the meeting that the chat is about. */
export const meeting: Scene = {
  name: "meeting",
  // Not the words decide, but where they were written.
  asksFor: /(?!)/,
  title: (question) => question.slice(0, 60),
  answer(answer, { text, meeting }) {
    if (!meeting) answer.say("That meeting is gone.")
    else answer.say(answerFrom(meeting, text))
  }
}

function answerFrom({ title, guests, lines }: MeetingWords, question: string): string {
  if (/\binvited\b|\bwho (is|was) there\b/i.test(question)) {
    return guests.length > 0 ? `${guests.join(", ")}.` : "Nobody was invited by the calendar."
  }
  if (lines.length === 0) return "Nobody has said anything yet."
  if (/\bpromised?\b/i.test(question)) {
    const promises = lines.filter(({ speaker, text }) => speaker === "Me" && isPromise(text))
    return promises.length > 0
      ? `You promised this:\n\n${quote(promises)}`
      : "You promised nothing."
  }
  if (/\babout\b/i.test(question)) {
    return `${title ?? "It has no title."}\n\nIt began like this:\n\n${quote(lines.slice(0, 2))}`
  }
  if (/\bopen\b/i.test(question)) {
    const questions = lines.filter(({ text }) => text.includes("?"))
    return questions.length > 0
      ? `These questions were asked:\n\n${quote(questions)}`
      : "Nobody left a question open."
  }
  const named = lines.filter(({ text }) => sharesWord(text, question))
  if (named.length > 0) return `This was said about it:\n\n${quote(named)}`
  return `This was said last:\n\n${quote(lines.slice(-MAX_LINES))}`
}

const isPromise = (text: string): boolean =>
  /\b(I|we)(’ll|'ll| will| take| write| call| ask| bring| send)\b/i.test(text)

/** Short ones stand in every sentence. */
const longWords = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{5,}/gu) ?? []

function sharesWord(text: string, question: string): boolean {
  const asked = new Set(longWords(question))
  return longWords(text).some((word) => asked.has(word))
}

const quote = (lines: readonly MeetingLine[]): string =>
  lines
    .slice(0, MAX_LINES)
    .map(({ time, speaker, text }) => `- **${speaker}** (${time}): ${text}`)
    .join("\n")
