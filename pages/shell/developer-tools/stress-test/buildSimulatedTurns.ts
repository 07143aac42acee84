/**
 * Makes the script of the simulated chat, the same at every call. Three samples of Markdown, with
 * a table, a code block and a formula among them, are repeated into a row of turns, and an answer
 * joins the sample of its own question with those that follow. One more turn with a far longer
 * answer closes the chat.
 */
export interface SimulatedTurn {
  readonly userText: string
  readonly agentText: string
}

/**
 * Times the three samples this gives 36 turns, and the closing one makes 37.
 */
const TRANSCRIPT_REPEATS = 12
/** So that answers are as long as those that are hard to draw. */
const ANSWERS_PER_REPLY = 4

/**
 * Backticks, placeholders and backslashes are escaped here, so that they arrive as text instead of
 * ending or filling the template.
 */
const TURNS: readonly SimulatedTurn[] = [
  {
    userText: "How do I keep a harbour's water clean?",
    agentText: `## Three things matter

1. **Catch** what ships lose, before it spreads.
2. **Measure** the water each week, at the same places.
3. **Tell** people what you have found.

| Place | Oil, mg/l | Last week |
| --- | ---: | ---: |
| North quay | 0.3 | 0.4 |
| Fuel pier | 2.1 | 1.2 |
| Beach | 0.0 | 0.0 |

The fuel pier needs a look: its figure has nearly doubled.`
  },
  {
    userText: "Write me a program that warns at such a rise.",
    agentText: `It compares each place with its last figure:

\`\`\`typescript
interface Figure {
  readonly place: string
  readonly now: number
  readonly before: number
}

export const findRises = (figures: readonly Figure[], factor = 1.5): readonly string[] =>
  figures
    .filter(({ now, before }) => now > before * factor)
    .map(({ place, now, before }) => \`\${place}: \${before} → \${now}\`)
\`\`\`

Run it after each measurement. A place without an earlier figure counts as **new**.`
  },
  {
    userText: "And what does it cost?",
    agentText: `> Less than one cleaning after a spill.

- Samples: 40 a week, at 12 each
- Two hours of work, *mostly on foot*
- A formula for the year: $c = 52 (40 \\cdot 12 + 2h)$

Ask the ~~city~~ port authority first: it may pay for half of it.`
  }
]

/**
 * The remainder goes round the samples: parts 1 to 3 take one each, part 4 the first again, and
 * part 40 the first as well.
 */
const finalAgentMessage = Array.from(
  { length: 40 },
  (_, index) => `### Part ${index + 1}\n\n${TURNS[index % TURNS.length]!.agentText}`
).join("\n\n")

/** A long chat with long answers, and the longest at its end. */
export function buildSimulatedTurns(): readonly SimulatedTurn[] {
  // The slice gets shorter near the end: index 32 still joins four samples, index 33 three and
  // index 35 just its own.
  const turns = Array.from({ length: TRANSCRIPT_REPEATS }, () => TURNS).flat()
  return [
    ...turns.map(({ userText }, index) => ({
      userText,
      agentText: turns
        .slice(index, index + ANSWERS_PER_REPLY)
        .map(({ agentText }) => agentText)
        .join("\n\n---\n\n")
    })),
    {
      userText: "Now run the full stress test with everything you have.",
      agentText: finalAgentMessage
    }
  ]
}
