/*
 * Checks how a draft with bot chips becomes a plain message: who gets it, which text is left, and
 * when it is refused. The drafts are built from text and chip pieces, without an editor.
 */
import { expect, it } from "vitest"
import {
  KIVET_MENTION_SUBTYPE,
  type ChipRun,
  type EditorContent
} from "../../../../talk/composer/index.ts"
import { findKivetMessageRefusal, homeKivetMessage, readKivetMentions } from "./kivetMessage.ts"

const text = (content: string) => ({ type: "text" as const, content })
const chip = (subType: string, id: string): ChipRun => ({
  type: "slash",
  content: {
    slashType: "text-tag",
    subType,
    selectedValue: id,
    selectedLabel: id,
    selectedDescription: "",
    icon: "",
    iconUrl: "",
    componentName: "",
    skillId: ""
  }
})
const ada = chip(KIVET_MENTION_SUBTYPE, "Ada")
const ben = chip(KIVET_MENTION_SUBTYPE, "Ben")

it.each<{ draft: EditorContent; message: string | null }>([
  { draft: [text("Look at this")], message: null },
  { draft: [ada, text(": look at this ")], message: "look at this" },
  { draft: [text("Please "), ada, text(" look")], message: "Please look" },
  { draft: [text("Please "), ada, text("\nlook")], message: "Please \nlook" },
  { draft: [text("Ask"), ada, text(" or "), ben, text(" now")], message: "Ask or @Ben now" }
])("says to the first bot: $message", ({ draft, message }) => {
  const expected = message === null ? null : { botId: "Ada", text: message }
  expect(homeKivetMessage(draft, { richText: false })).toEqual(expected)
})

it("counts a bot once", () => {
  // The ids keep the order of first mention, and firstIndex is the chip's place in the content: 1,
  // after "Hi ".
  const mentions = readKivetMentions([text("Hi "), ben, ada, ben])
  expect(mentions).toEqual({ ids: ["Ben", "Ada"], firstIndex: 1 })
})

it("tells why a bot can't take a message", () => {
  const data = { message: [ada], files: [], quote: null, annotations: [], reviewComments: [] }
  const withSkill = { ...data, message: [ada, chip("skill", "s")] }
  expect(findKivetMessageRefusal("Look", data)).toBeNull()
  expect(findKivetMessageRefusal("", data)).toBe("kivet_send_empty")
  // Text is missing here too, yet the quote decides the answer, so what can't be sent comes before
  // emptiness.
  expect(findKivetMessageRefusal("", { ...data, quote: "q" })).toBe("kivet_send_text_only")
  expect(findKivetMessageRefusal("Look", withSkill)).toBe("kivet_send_text_only")
})
