/*
 * Turns a question into changes to knowledge files, and afterwards reports what became of them.
 * `learns` only describes the changes, each as a function from a file's present text to its new
 * one. `answer` then receives the files with their text before and after, shows up to three as
 * writing steps, and links to them. Comments on existing passages take precedence over the two
 * prepared sets of changes.
 */
import { KNOWLEDGE_BASE_SPECIAL_URI } from "#shared/records/chat/index.ts"
import type { ToolUse } from "../../answers/AnswerWriter.ts"
import {
  readKnowledgeComments,
  type KnowledgeComment
} from "../../knowledge/describeKnowledgeComments.ts"
import type { KnowledgeChange, LearnedFile } from "../../knowledge/learn.ts"
import type { Scene } from "./Scene.ts"

const wantsLetters = /\bletters\b.*\bmy knowledge\b/i

/** Writes down what it has learned, and mends what people comment on. */
export const knowledge: Scene = {
  name: "knowledge",
  asksFor: /\b(?:in|into|to|update|build|of) my knowledge\b|^Change in the knowledge: /im,
  title: "What we write down",
  learns(question) {
    const comments = readKnowledgeComments(question)
    if (comments.length > 0) return comments.map(mend)
    return wantsLetters.test(question) ? letters() : powerFailure
  },
  answer(answer, { learned, text }) {
    if (!learned) {
      answer.say("I write nothing down here: knowledge is off, or the chat is temporary.")
      return
    }
    const shown = learned.slice(0, 3)
    for (const file of shown) answer.use(writeKnowledge(file))
    const links = shown.map(
      ({ path, title }) => `[${title}](${KNOWLEDGE_BASE_SPECIAL_URI.prefix}${path})`
    )
    const isMended = readKnowledgeComments(text).length > 0
    // Nothing learned is tested first, since even a comment may have changed nothing. Only more
    // than three files lead to the sentence about letters, and the power failure touches exactly
    // three.
    if (shown.length === 0) answer.say("Your knowledge says so already.")
    else if (isMended) answer.say(`Mended: ${links.join(", ")}.`)
    else if (learned.length > shown.length) {
      answer.say(`${learned.length} letters are in your knowledge, such as ${links.join(", ")}.`)
    } else answer.say(`I’ve written it down:\n\n${links.map((link) => `- ${link}`).join("\n")}`)
  }
}

const powerFailure: readonly KnowledgeChange[] = [
  {
    path: "dairy/power-failures.md",
    title: "Power failures",
    // An existing file is returned as it is, so asking twice writes it once. The other changes
    // keep to this too: the sentence about the door is replaced only while its old wording stands,
    // and the index line is added only if it is missing.
    change: (text) =>
      text ??
      "# Power failures\n\n| Night | Hours | Warmest |\n| --- | --- | --- |\n| 12 March | 3 | 7.4 °C |\n\nThe room warms by half a degree in the first hour, and faster from then on.\n"
  },
  {
    path: "dairy/cold-room.md",
    title: "Cold room",
    change: (text) =>
      (text ?? "# Cold room\n").replace(
        "Keep the door shut. Each opening costs about 25 minutes.",
        "Keep the door shut: you then have 4 hours and 40 minutes. Each opening costs 25 of them."
      )
  },
  {
    path: "dairy/KNOWLEDGE.md",
    title: "Dairy",
    change(text) {
      const line = "- [Power failures](power-failures.md): what each night has taught us\n"
      return text?.includes(line) ? text : `${text ?? "# Dairy\n\n"}${line}`
    }
  }
]

/** "6 °C instead of 7 °C" changes those words, all else takes the passage's place. */
function mend({ url, selectedText, instruction }: KnowledgeComment): KnowledgeChange {
  // The host may be the root itself.
  const path = decodeURIComponent(url.slice(KNOWLEDGE_BASE_SPECIAL_URI.prefix.length)).replace(
    /^knowledge\//,
    ""
  )
  // "6 °C instead of 7 °C." gives "6 °C" as wanted and "7 °C" as unwanted, without the full stop.
  // The passage "below 7 °C" then becomes "below 6 °C".
  const [, wanted, unwanted] = /^(.+) instead of (.+?)\.?$/s.exec(instruction.trim()) ?? []
  return {
    path,
    title: path.split("/").at(-1)!.replace(/\.md$/, "").replaceAll("-", " "),
    change(text) {
      const mended =
        wanted !== undefined && unwanted !== undefined
          ? selectedText.replace(unwanted, () => wanted)
          : instruction.trim()
      // The replacement is a function so that a "$&" in somebody's words stays literal. Only the
      // first occurrence changes, and a passage that is no longer there leaves the text alone.
      return (text ?? "").replace(selectedText, () => mended)
    }
  }
}

const farms = ["Lilleby", "Nordgard", "Sundet", "Myra", "Vik", "Berget", "Haugen", "Strand"]

/** As many as some people have. */
const letters = (): readonly KnowledgeChange[] => [
  {
    path: "letters/KNOWLEDGE.md",
    title: "Letters",
    description: "All that we have written since 2006",
    change: (text) => text ?? "# Letters\n\nOne folder for each year.\n"
  },
  ...Array.from({ length: 5000 }, (_, index): KnowledgeChange => {
    // Twenty years with 250 letters each. Index 0 gives letters/2006/letter-1-to-lilleby.md, index
    // 4999 gives letters/2025/letter-250-to-strand.md. Year and number together make each path
    // unique.
    const year = 2006 + (index % 20)
    const title = `Letter ${Math.floor(index / 20) + 1} to ${farms[index % farms.length]}`
    const name = title.toLowerCase().replaceAll(" ", "-")
    return {
      path: `letters/${year}/${name}.md`,
      title,
      change: (text) => text ?? `# ${title}\n\nThank you for your milk.\n`
    }
  })
]

const writeKnowledge = ({ path, title, before, after }: LearnedFile): ToolUse => {
  const uri = `${KNOWLEDGE_BASE_SPECIAL_URI.prefix}${path}`
  return {
    name: "write_file",
    working: `Writing ${title}`,
    done: before === null ? `Wrote ${title}` : `Changed ${title}`,
    takesMs: 700,
    // A function, because the file operation must carry the id of the very step that it belongs
    // to.
    arguments: ({ id }) => ({
      type: "tool",
      content: `# ${path}`,
      toolUIState: {
        type: "file",
        toolCallId: id,
        operations: [
          before === null
            ? { type: "create", uri, content: after }
            : {
                type: "replace",
                uri,
                blocks: [findChange(before, after)],
                fileContentBefore: before
              }
        ]
      }
    })
  }
}

/** The lines that differ, from the first to the last. */
function findChange(before: string, after: string) {
  const old = before.split("\n")
  const now = after.split("\n")
  let start = 0
  // Both loops stop one line short of the shorter text, so each side keeps at least one line and
  // the two ends can't overlap. From "a, b, c" to "a, x, c" it finds "b" and "x". Adding a line c
  // after "a, b" gives "b" and "b, c".
  while (start < Math.min(old.length, now.length) - 1 && old[start] === now[start]) start++
  let end = 0
  while (
    end < Math.min(old.length, now.length) - start - 1 &&
    old.at(-1 - end) === now.at(-1 - end)
  )
    end++
  return {
    search: old.slice(start, old.length - end).join("\n"),
    replace: now.slice(start, now.length - end).join("\n")
  }
}
