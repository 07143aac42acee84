/*
 * Checks which sentence of a thought is shown, and that characters which only look like Markdown
 * survive.
 */
import { expect, it } from "vitest"
import { getCenterForStep } from "./harnessSummary.ts"

// The repeated text is 3000 characters long, more than the 2000 that are read. "OK." is passed
// over as too short, so the sentence before it wins.
it.each([
  {
    content: "First I call get_user_name for 2*3 > 5.",
    excerpt: "First I call get_user_name for 2*3 > 5."
  },
  {
    content: "# Plan\n\nRead `a_b.md` and **all of C#. Then",
    excerpt: "Read a_b.md and **all of C#."
  },
  {
    content: "**The door log.** It has [two\ngaps](https://farm.test/) in *March*. And",
    excerpt: "It has two gaps in March."
  },
  {
    content: `${"One of **many. ".repeat(200)}\n\n- Look at __each__ day. OK.`,
    excerpt: "Look at each day."
  },
  { content: "OK. Fine.", excerpt: null }
])("of $excerpt loses only what is Markdown", ({ content, excerpt }) => {
  const center = getCenterForStep({ id: "a", state: "running", kind: "reasoning", content })
  expect(center && "text" in center ? center.text : null).toBe(excerpt)
})
