/*
 * Drives the text editing through a small host and checks what is selected after spans, and what
 * an undo leaves. The host's previews never resolve, so no drawing changes the state in between.
 */
import { expect, it } from "vitest"
import type { ParagraphState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { unknownFormat } from "./model/EditedParagraph.ts"
import { PresentationTextEditing } from "./PresentationTextEditing.ts"

const slide = { slideId: "slide", slideNumber: 1 } as SlideState

const paragraphs = ["one", "two", "three"].map((text, place): ParagraphState => {
  const target = { elementId: "box", paragraphId: `box:${place}` }
  const runs = [{ text, start: 0, computed: unknownFormat }]
  return { target, text, align: "left", bulleted: false, runs }
})
const [one, two, three] = paragraphs as [ParagraphState, ParagraphState, ParagraphState]

const start = () =>
  new PresentationTextEditing({
    applyIntent: async () => "committed",
    previewText: () => new Promise(() => {}),
    findSlide: () => slide
  })

it("selects on into neighbours, also from a text that has grown meanwhile", () => {
  const editing = start()
  const selected = () => {
    const { text, anchor, focus } = editing.session!
    return text.slice(Math.min(anchor, focus), Math.max(anchor, focus))
  }
  editing.begin(slide, two, 3)
  editing.write("two and more", 4, 4)
  editing.spanTo(slide, [two, three], { paragraph: three, offset: 2 })
  // The grown text has 12 characters and a break, so "three" begins at 13 and the selection runs
  // from 4 to 15.
  expect(selected()).toBe("and more\nth")
  editing.spanTo(slide, [one, two, three], { paragraph: one, offset: 1 })
  // "one" and its break push the anchor from 4 to 8, and the focus goes to 1.
  expect(selected()).toBe("ne\ntwo ")
})

it("takes a composed word back whole, though its caret has moved with each letter", () => {
  const editing = start()
  editing.begin(slide, one, 3)
  for (const word of ["に", "にほ", "日本"]) {
    editing.write(`one${word}`, 3, 3 + word.length, "composition")
    // The anchor differs from the one just written, so this does reach moveCaret, which must not
    // close the history group while composing; otherwise one undo would not take back all three
    // writes.
    editing.selectFromInput(editing.session!, 3 + word.length, 3 + word.length)
  }
  editing.endComposition()
  expect(editing.undo()).toBe(true)
  expect(editing.session!.text).toBe("one")
})
