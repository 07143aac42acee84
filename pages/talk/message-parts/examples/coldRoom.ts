/*
 * Tells one conversation whose figures agree: a question about a cold room, three finished tool
 * calls, and an answer with a formula, citations, tables and code. In the answer the tool calls
 * come first, then text and references take turns. Ids, roles and times of the messages come from
 * `aQuestion` and `anAnswer`.
 */
import type { ChatMessage, ContentChunk } from "#shared/records/chat/index.ts"
import { anAnswer, aQuestion, aText, aToolCall } from "./aMessageView.tsx"

export const coldRoomQuestion: ChatMessage = aQuestion({
  content:
    "The power went out last night and the cold room warmed up before anyone noticed. How long do we have next time before the soft cheese passes 8 °C?"
})

/**
 * The times are milliseconds on one clock, and no step overlaps the one before: the first keeps
 * the 0 to 1000 of `aToolCall`, the second runs from 1200 to 24,000, which is 22.8 seconds, the
 * third from 25,000 to 42,000. Each has its own id, as the default would be the same for all.
 */
const steps: readonly ContentChunk[] = [
  aToolCall({
    id: "read",
    name: "read_file",
    customLocale: { done_description: { en: "Read coldroom-march.csv" } },
    publicArguments: {
      type: "tool",
      toolUIState: {
        type: "file",
        operations: [{ type: "read", uri: "coldroom-march.csv", offset: 0, linesRead: 8928 }]
      }
    },
    publicResult: "8,928 readings"
  }),
  aToolCall({
    id: "fit",
    name: "code_interpreter",
    startTime: 1200,
    endTime: 24_000,
    customLocale: { done_description: { en: "Fitted the warming curve in Python" } },
    publicArguments: {
      type: "tool",
      toolUIState: {
        type: "command",
        command: "python fit_warming.py coldroom-march.csv",
        result: { status: "success", output: "hall 21.0 °C, k = 0.0575 per hour, r² = 0.998\n" }
      }
    }
  }),
  aToolCall({
    id: "search",
    startTime: 25_000,
    endTime: 42_000,
    customLocale: { done_description: { en: "Looked up holding times for soft cheese" } },
    publicArguments: { query: "holding times for soft cheese" },
    publicResult: {
      sources: ["Dairy Storage Handbook", "Cold chain rules", "When the power fails"].map(
        (title) => ({ title, url: "https://dairyhandbook.example/" })
      )
    }
  })
]

/**
 * `String.raw` keeps the backslash of `\,` in the formula, which a plain template would drop. The
 * times with the door shut follow from `hours_left`: from 4 °C it is ln(17 / 13) / 0.0575 = 4.67
 * hours, hence 4 h 40 min. Whoever changes `k` or the 21 °C of the hall has to change text and
 * table too. The numbers in `referenceIds` are the ids in `references` below.
 */
export const coldRoomAnswer: ChatMessage = anAnswer(
  [
    ...steps,
    aText(
      String.raw`You have about 4 hours and 40 minutes, as long as the door stays shut. The room warms the way tea cools, only in reverse: $T(t) = T_{hall} - (T_{hall} - T_0)\,e^{-kt}$. Your log gives k = 0.0575 per hour.`
    ),
    { type: "reference", referenceIds: [1] },
    aText(" Past 8 °C you have two more hours."),
    { type: "reference", referenceIds: [2] },
    aText(`

### What an open door costs

| Room at the start | Door shut | Opened every hour |
| --- | ---: | ---: |
| 2 °C | 6 h 36 min | 4 h 48 min |
| 4 °C, your usual | 4 h 40 min | 3 h 24 min |
| 5 °C | 3 h 37 min | 2 h 38 min |

### What to do first

1. **Keep the door shut.** Each opening costs about 25 minutes.
2. **Set the alarm to 6 °C, not 8.** That leaves you two and a half hours to act.
3. **Move the soft cheese to the back wall,** the coldest spot in the log.

### The alarm can work it out itself

Give it the temperature of the room, and it returns the hours you have left.

\`\`\`python
from math import log

def hours_left(room, hall=21.0, limit=8.0, k=0.0575):
    """Hours until the room reaches the limit, door shut."""
    return log((hall - room) / (hall - limit)) / k
\`\`\`
`)
  ],
  {
    references: [
      {
        id: 1,
        title: "coldroom-march.csv",
        description: "Rows 6,112 to 6,180, the night of 12 March"
      },
      {
        id: 2,
        title: "Dairy Storage Handbook",
        url: "https://dairyhandbook.example/",
        description: "Chapter 4, Holding temperatures"
      }
    ]
  }
)
