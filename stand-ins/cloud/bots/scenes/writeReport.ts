/*
 * Holds two scenes about documents that others may have open. `writeReport` lets a report grow by
 * one paragraph every 1.5 seconds, with `goOn` returning to itself until the last is there.
 * `changeDocument` rewrites, renames or deletes a report in a single step.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import { says } from "./asked.ts"
import type { Scene } from "./Scene.ts"

/**
 * Each part ends in a line break and is joined by another, which gives the blank line between
 * Markdown blocks. The table is one part, so nobody sees half of it.
 */
const paragraphs = [
  "# Summer at the harbour\n",
  "Twelve markets were held, and it rained at two of them.\n",
  "Cod sold out by noon on most days. People asked for oysters, which nobody had.\n",
  "| Month | Markets | Euros |\n| --- | --- | --- |\n| June | 4 | 5,200 |\n| July | 4 | 6,100 |\n| August | 4 | 4,900 |\n",
  "Next year the stall at the quay should be ours from the first Saturday on.\n"
]
const everyMs = 1500

/** Writes at a document while people read it, paragraph by paragraph. */
export const writeReport: Scene = {
  name: "writeReport",
  words: /\bwrite a report on the summer\b/i,
  steps: {
    begin(bot) {
      const path = bot.save("reports/summer.md", paragraphs[0]!, "As it grows")
      bot.wake({
        does: (turn) =>
          turn
            .call(botTools.saveDocument, { input: { path }, gives: JSON.stringify({ path }) })
            .say("I write at it now.")
      })
      return { step: "goOn", afterMs: everyMs, memory: { written: "1" } }
    },
    // Saves the text from its start each time, not just the new part. The memory holds strings,
    // hence the conversions. It begins with "1", so the first run saves two parts, and the fourth
    // saves all five and ends the scene.
    goOn(bot, { memory }) {
      const written = Number(memory["written"]) + 1
      bot.save("reports/summer.md", paragraphs.slice(0, written).join("\n"))
      if (written < paragraphs.length) {
        return { step: "goOn", afterMs: everyMs, memory: { written: String(written) } }
      }
      bot.wake({ does: says("The report on the summer is written.") })
      return null
    }
  }
}

/** Does something to a document that people may have open: they would lose what they write. */
export const changeDocument: Scene = {
  name: "changeDocument",
  words: /\b(?<what>rewrite|rename|delete) the report (?<name>[\w ]+?)[.!]?$/i,
  steps: {
    begin(bot, { memory }) {
      const what = memory["what"]!.toLowerCase()
      const name = `reports/${memory["name"]!.trim()}.md`
      if (what === "rewrite") {
        // A new name is made from `bot.now`, and null as the target stands for deleting.
        bot.save(name, "# Written anew\n\nNothing of the old text was right.\n")
      } else bot.moved.push({ name, to: what === "rename" ? `reports/${bot.now}.md` : null })
      bot.wake({ does: says("Done.") })
      return null
    }
  }
}
