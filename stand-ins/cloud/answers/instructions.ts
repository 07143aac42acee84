import type { AnswerWriter } from "./AnswerWriter.ts"

const opens = /\b(?:begin|start|open)\b[^“"\n]*[“"]([^”"\n]+)[”"]/i
const closes = /\b(?:end|close|finish)\b[^“"\n]*[“"]([^”"\n]+)[”"]/i

// Of what people tell an agent or a skill, this service can follow with which words an answer begins and
// ends. It shows all of it, so that people see what reached it.

export function openAsTold(answer: AnswerWriter, instructions: string): void {
  const words = opens.exec(instructions)?.[1]
  if (words) answer.say(`${words}\n\n`)
}

/** `heading` says whose instructions they are. */
export function closeAsTold(answer: AnswerWriter, instructions: string, heading: string): void {
  if (!instructions) return
  const words = closes.exec(instructions)?.[1]
  if (words) answer.say(`\n\n${words}`)
  // With two spaces at its end, a line stays one.
  answer.say(`\n\n${heading}\n\n> ${instructions.replaceAll("\n", "  \n> ")}`)
}
