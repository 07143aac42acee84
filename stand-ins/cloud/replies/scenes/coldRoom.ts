/*
 * Plays a conversation of three stages about how long a cooled room lasts without power. `earlier`
 * picks the stage: the cold room, then the ripening room, then how certain it all is. The first
 * two chain their thinking, tool uses, sources and cited text in the order in which the reader is
 * to see them. All figures are fixed text and follow one warming formula, so a change to a rate, a
 * limit or a starting temperature touches the prose, the tables and the tool output together.
 */
import type { AnswerWriter } from "../../answers/AnswerWriter.ts"
import type { Scene } from "./Scene.ts"
import { readFile, runPython, searchWeb } from "./tools.ts"

/** A log, a fitted curve, and what to do next time. Questions about another room go on from there. */
export const coldRoom: Scene = {
  name: "cold room",
  asksFor: /power (failure|cut|went out)|cold room/i,
  goesOnWith: /room|alarm|door|cheese|log|same|why|sure|hours/i,
  title: "Power failure in the cold room",
  suggestion: {
    title: "Power failure in the cold room",
    content:
      "The power went out last night and the cold room warmed up before anyone noticed. How long do we have next time before the soft cheese passes 8 °C?"
  },
  // Only the count matters here, not the words. Asking the first question again therefore brings
  // the ripening room, and from the third answer on the last one repeats.
  answer(answer, { earlier }) {
    if (earlier === 0) howLongWeHave(answer)
    else if (earlier === 1) ripeningRoom(answer)
    else whatIsCertain(answer)
  }
}

/**
 * `id` is the number that `cite` uses for this source, so it has to stay 1 as long as the answers
 * say `cite(1)`.
 */
const log = {
  id: 1,
  title: "coldroom-march.csv",
  source: "file",
  description: "Rows 6,112 to 6,180, the night of 12 March",
  snippets: ["02:10 4.1 °C, 03:10 5.0 °C, 04:10 5.9 °C, 05:10 6.7 °C, 06:10 7.5 °C"]
}

const handbook = {
  id: 2,
  title: "Dairy Storage Handbook",
  source: "dairyhandbook.example",
  url: "https://dairyhandbook.example/storage/holding-temperatures",
  description: "Chapter 4, Holding temperatures",
  snippets: ["Soft cheese that has passed 8 °C is to be used or thrown away within two hours."]
}

/**
 * The times follow from ln((hall - start) / (hall - limit)) / k. For the usual 4 °C that is ln(17
 * / 13) / 0.0575, about 4.67 hours, or 4 h 40 min. The alarm at 6 °C leaves ln(15 / 13) / 0.0575,
 * about 2.5 hours.
 */
function howLongWeHave(answer: AnswerWriter): void {
  // The sources are given before the text that cites them by number. The sentence with the formula
  // needs `String.raw`, since a plain template would drop the backslashes of its `\,`. In the
  // later template the backticks of the code fence are escaped instead.
  answer
    .think(
      "They want a number of hours, and it depends on how fast this room warms. The log of that night has the curve: from the moment the power went to the moment somebody noticed. I can fit Newton's law to it and then ask when it reaches 8 °C."
    )
    .use(readFile("coldroom-march.csv", "8,928 readings", 8928, 1200))
    .use(
      runPython(
        {
          working: "Fitting the warming curve in Python",
          done: "Fitted the warming curve in Python"
        },
        "python fit_warming.py coldroom-march.csv --from 02:10 --to 06:40",
        "hall 21.0 °C, k = 0.0575 per hour, r² = 0.998\n",
        3400
      )
    )
    .use(
      searchWeb(
        "holding times for soft cheese",
        [
          { title: handbook.title, url: handbook.url },
          {
            title: "Cold chain rules for small dairies",
            url: "https://foodsafety.example/dairies/cold-chain"
          },
          { title: "When the power fails", url: "https://farmadvice.example/power-failure" }
        ],
        2200
      )
    )
    .sources([log, handbook])
    .say(
      String.raw`You have **about 4 hours and 40 minutes**, as long as the door stays shut. The room warms the way tea cools, only in reverse: $T(t) = T_{hall} - (T_{hall} - T_0)\,e^{-kt}$. Your log gives k = 0.0575 per hour.`
    )
    .cite(1)
    .say(" Past 8 °C you have two more hours.")
    .cite(2).say(`

## What an open door costs

| Room at the start | Door shut | Opened every hour |
| --- | ---: | ---: |
| 2 °C | 6 h 36 min | 4 h 48 min |
| 4 °C, your usual | 4 h 40 min | 3 h 24 min |
| 5 °C | 3 h 37 min | 2 h 38 min |

## What to do first

1. **Keep the door shut.** Each opening costs about 25 minutes.
2. **Set the alarm to 6 °C, not 8.** That leaves you two and a half hours to act.
3. **Move the soft cheese to the back wall,** the coldest spot in the log.

## The alarm can work it out itself

Give it the temperature of the room, and it returns the hours you have left.

\`\`\`python
from math import log

def hours_left(room, hall=21.0, limit=8.0, k=0.0575):
    """Hours until the room reaches the limit, door shut."""
    return log((hall - room) / (hall - limit)) / k
\`\`\`
`)
}

/**
 * Uses the same formula with k = 0.041 and a limit of 16 °C: from 12 °C it gives ln(9 / 5) /
 * 0.041, about 14.3 hours, or 14 h 20 min. The closing line calls `hours_left` from the first
 * answer, so its parameter names must stay as they are there.
 */
function ripeningRoom(answer: AnswerWriter): void {
  // The source is a copy of `log` with another title and description. It keeps `id` 1, which
  // `cite(1)` below depends on.
  answer
    .think(
      "The same curve with the other room's log. Its walls are thicker, so k will be smaller, and the limit is another one: ripening cheese stands up to 16 °C."
    )
    .use(readFile("ripening-room.csv", "8,928 readings", 8928, 1100))
    .use(
      runPython(
        { working: "Fitting the second curve", done: "Fitted the second curve" },
        "python fit_warming.py ripening-room.csv --limit 16",
        "hall 21.0 °C, k = 0.0410 per hour, r² = 0.996\n",
        2600
      )
    )
    .sources([{ ...log, title: "ripening-room.csv", description: "The same night" }])
    .say(
      "The ripening room gives you **a little over 14 hours**. It starts warmer, but it may go up to 16 °C, and it warms more slowly: k = 0.041 per hour."
    )
    .cite(1).say(`

| Room at the start | Until 16 °C |
| --- | ---: |
| 11 °C | 16 h 54 min |
| 12 °C, your usual | 14 h 20 min |
| 13 °C | 11 h 28 min |

So when the power fails, look after the cold room first. The function from before works here too: \`hours_left(12, limit=16, k=0.041)\`.
`)
}

/**
 * The July figure puts a hall of 28 °C into the cold room's formula: ln(24 / 20) / 0.0575 is about
 * 3.17 hours, or 3 h 10 min. It holds for the usual start at 4 °C and the limit of 8 °C.
 */
function whatIsCertain(answer: AnswerWriter): void {
  answer.say(`Fairly sure, with two limits:

- The log holds **one** night. A warmer hall in July shortens everything: at 28 °C the cold room has 3 hours and 10 minutes.
- Full shelves warm more slowly than empty ones. That night they were half full.

A second log, from any night on which the power was off for an hour, would settle it.
`)
}
