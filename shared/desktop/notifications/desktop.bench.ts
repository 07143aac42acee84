/*
 * Times the response preview on long replies, one of ordinary Markdown and the others made of a
 * single repeated piece, and reports the slowest.
 */
import { type Bench, timed } from "#scripts/measure.ts"
import { aMessage } from "../../records/chat/fixtures/aMessage.ts"
import { buildResponsePreview } from "./buildResponsePreview.ts"

const ordinary =
  "## Cold room\n\nKeep the **door** shut: see [the log](https://a.example) or `door.log`.\n\n- *4 hours* full\n- 2 hours half full\n\n"

/** Texts that cost most for their length: each starts many matches and finishes none. */
const hostile = [
  "\n",
  " ",
  " \n",
  "\t- ",
  "1) ",
  "- - ",
  "_ \t",
  "[",
  "![",
  "[a](",
  "![]( ",
  "*a",
  "* *",
  "**a",
  "__a",
  "~~a",
  "`",
  "`a",
  "``` ",
  "\n```\n`",
  "# #",
  "🧀"
]

/**
 * Rounding up makes each text at least 100,000 UTF-16 units long: the cheese takes two, so it is
 * repeated 50,000 times.
 */
const replies = [ordinary, ...hostile].map((text) =>
  aMessage({
    role: "assistant",
    contentChunks: [{ type: "text", text: text.repeat(Math.ceil(100_000 / text.length)) }]
  })
)

export default [
  {
    name: "preview of a reply of 100 KB, the slowest of all kinds",
    limit: 20,
    async measure() {
      // The maximum, not the sum, so that one slow kind shows by itself.
      let slowest = 0
      for (const reply of replies) {
        slowest = Math.max(slowest, await timed(() => buildResponsePreview(reply)))
      }
      return slowest
    }
  }
] satisfies Bench[]
