import { isObject } from "#shared/records/tool-calls/index.ts"
import type { AskedQuestion } from "../../answers/AnswerWriter.ts"
import type { Scene } from "./Scene.ts"

/** A plan that needs to know three things first. */
export const openDay: Scene = {
  name: "open day",
  asksFor: /open day/i,
  title: "Plan for the open day",
  suggestion: {
    title: "Plan the open day",
    content: "Plan the open day of the dairy. Ask me what you need to know."
  },
  answer(answer) {
    answer.say("Gladly. Three things decide the rest.").askQuestions(questions)
  },
  goOn(answer, given) {
    const answers = given.flatMap(({ value }) => readAnswers(value))
    const [day, places, guests] = questions.map(
      ({ question }) => answers.find((answer) => answer.question === question)?.answer ?? "open"
    )
    answer.say(`Here is a first plan.

| | |
| --- | --- |
| Day | ${day} |
| To be seen | ${places} |
| For whom | ${guests} |

1. **10:00** Doors open, milk and bread in the yard.
2. **11:00** First round through the dairy, 12 people at a time.
3. **14:00** Tasting, with a vote on the next cheese.
4. **16:00** Doors close.

Shall I write the invitation next?`)
  }
}

const questions: readonly AskedQuestion[] = [
  {
    question: "Which day suits you best?",
    options: ["Saturday, 16 May", "Sunday, 17 May", "Saturday, 30 May"]
  },
  {
    question: "What may people see?",
    context:
      "The **ripening room** holds 6 people, and its air must stay clean. Whoever goes in needs a coat and covers for their shoes.",
    options: ["Milking parlour", "Dairy", "Ripening room", "Farm shop"],
    multiSelect: true
  },
  { question: "Who should come, and what do you want them to remember?" }
]

function readAnswers(value: unknown): { question: unknown; answer: string }[] {
  const records = isObject(value) ? value["answers"] : value
  if (!Array.isArray(records)) return []
  return records.flatMap((record: unknown) => {
    if (!isObject(record) || typeof record["answer"] !== "string") return []
    // A line break would end the row.
    return [{ question: record["question"], answer: record["answer"].replaceAll(/\s*\n\s*/g, " ") }]
  })
}
