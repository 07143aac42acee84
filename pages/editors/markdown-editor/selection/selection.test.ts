/*
 * Checks the quote of a selection, its plain text and the whole blocks around it.
 */
import { expect, it } from "vitest"
import { aState } from "../examples/aState.ts"
import { computeSelection, EMPTY_SELECTION } from "./computeSelection.ts"

// A selected blank is trimmed to nothing and counts as empty. Within one heading the content loses
// its sign while the context keeps it; across two items both keep their marks.
it.each([
  { text: "a|b", gives: EMPTY_SELECTION },
  { text: "a| |b", gives: EMPTY_SELECTION },
  {
    text: "# The |**big** plan|",
    gives: { content: "**big** plan", plainText: "big plan", context: "# The **big** plan" }
  },
  {
    text: "- o|ne\n- tw|o\n\nend",
    gives: { content: "- ne\n- tw", plainText: "ne\ntw", context: "- one\n- two" }
  },
  {
    text: "o|ne\n\ntw|o\n\nend",
    gives: { content: "ne\n\ntw", plainText: "ne\ntw", context: "one\n\ntwo" }
  }
])("quotes what is selected in $text", ({ text, gives }) => {
  expect(computeSelection({ state: aState(text) })).toEqual(gives)
})
