/*
 * Checks the comment pills and drafts in a real browser, and the helpers that label comments,
 * judge presses and describe places for tracking. The component tests render through show and then
 * act with the mouse and keyboard, as focus and hovering are part of what they check. Callbacks
 * write into plain arrays, whose order shows what was called and when.
 */
import { createRoot } from "react-dom/client"
import { expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { SimplifiedAnnotationDraftForm } from "./AnnotationDraftForm.tsx"
import { AnnotationList } from "./AnnotationList.tsx"
import { getAnnotationPillLabel, getCommentSelectedContent } from "./AnnotationView.ts"
import { getReviewCommentTracking } from "./getReviewCommentTracking.ts"
import { isNonInteractiveTarget } from "./isNonInteractiveTarget.ts"
import "../../../base/design-system/styles.css"

function show(content: React.ReactNode): void {
  const container = document.body.appendChild(document.createElement("div"))
  const root = createRoot(container)
  // Each test has to clear its own root, or its pills and cards would still be found by the
  // queries of the next one.
  onTestFinished(() => {
    root.unmount()
    container.remove()
  })
  root.render(<EnglishTexts>{content}</EnglishTexts>)
}

/**
 * A locator looks for its element anew at each use, so one constant serves all tests and whichever
 * card is open.
 */
const card = page.getByRole("dialog", { name: "Comment" })

it("opens a comment to be written on, and Enter ends that", async () => {
  const changes: string[] = []
  const items = [
    { id: "a", instruction: "shorter", selectedText: "A long text" },
    { id: "b", instruction: "warmer", selectedText: "A cold text" }
  ]
  show(
    <AnnotationList
      items={items}
      onInstructionChange={(id, text) => changes.push(`${id} ${text}`)}
    />
  )
  await userEvent.click(page.getByRole("button", { name: "shorter" }))
  await expect.element(card).toBeVisible()
  // Typed without a click into the field, so this also proves that the press on the pill put the
  // focus there, behind the text.
  await userEvent.keyboard("!")
  expect(changes).toEqual(["a shorter!"])
  await userEvent.click(page.getByRole("button", { name: "warmer" }))
  // The first one has closed.
  await expect.element(card.getByRole("textbox")).toHaveValue("warmer")
  // Nothing is added to the text; Enter closes the card, and the focus goes back to the pill it
  // came from.
  await userEvent.keyboard("{Enter}")
  await expect.element(card).not.toBeInTheDocument()
  await expect.element(page.getByRole("button", { name: "warmer" })).toHaveFocus()
})

it("opens a comment to be read with one press, and closes it with the next", async () => {
  // Without onInstructionChange there is no field to write in, and the empty passage leaves only
  // the text in the card.
  show(<AnnotationList items={[{ id: "a", instruction: "shorter", selectedText: "" }]} />)
  const pill = page.getByRole("button", { name: "shorter" })
  await userEvent.click(pill)
  await expect.element(card).toBeVisible()
  await userEvent.click(pill)
  await expect.element(card).not.toBeInTheDocument()
  // The pointer is still there.
  await userEvent.hover(document.body)
  // Waits until any delayed reaction to the earlier moves is over, so that the card seen next
  // comes from the new hover alone.
  await new Promise((resolve) => setTimeout(resolve, 500))
  await userEvent.hover(pill)
  await expect.element(card).toBeVisible()
})

/**
 * A dispatched event doesn't move the focus as a real press would, so the keys that follow still
 * reach the field.
 */
const press = () => document.body.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }))

it("leaves an empty draft at a press on the page, and keeps one that has begun", async () => {
  const outcomes: string[] = []
  show(
    <SimplifiedAnnotationDraftForm
      onSubmit={(comment) => outcomes.push(comment)}
      onCancel={() => outcomes.push("canceled")}
    />
  )
  await expect.element(page.getByRole("textbox")).toHaveFocus()
  press()
  // The callback only records the cancelling and the form stays mounted, which lets the test go on
  // writing in it.
  expect(outcomes).toEqual(["canceled"])
  await userEvent.keyboard(" why? ")
  // The draft now trims to "why?", which differs from the empty start, so this press adds no
  // second "canceled". Enter then hands out the trimmed text.
  press()
  await userEvent.keyboard("{Enter}")
  expect(outcomes).toEqual(["canceled", "why?"])
})

it.each([
  { html: "<p>", isPassive: true },
  { html: "<p tabindex=0>", isPassive: false },
  { html: "<section tabindex=-1>", isPassive: true },
  { html: "<div tabindex=-1 data-chat-shell-scroll>", isPassive: true },
  { html: "<div role=list tabindex=0>", isPassive: true },
  { html: "<button><i></i></button>", isPassive: false },
  { html: "<div role=slider><i></i></div>", isPassive: false },
  { html: "<div contenteditable><i></i></div>", isPassive: false }
])("takes a press on $html for one on the page: $isPassive", ({ html, isPassive }) => {
  const place = document.createElement("div")
  place.innerHTML = html
  // Where there is an inner element the press lands on that, so those rows show that an
  // interactive ancestor counts as well.
  expect(isNonInteractiveTarget(place.querySelector("i") ?? place.firstElementChild)).toBe(
    isPassive
  )
})

it("says what a comment is about", () => {
  const anchor = {
    type: "presentation" as const,
    builderSlideId: "s",
    slideNumber: 3,
    region: null,
    selectedElements: [{ text: " " }]
  }
  // The only element text is blank and is filtered out, so the slide number has to serve.
  expect(getCommentSelectedContent({ anchor })).toBe("Slide 3")
  const selectedElements = [{ text: "a" }, { text: "" }, { text: "b" }]
  expect(getCommentSelectedContent({ anchor: { ...anchor, selectedElements } })).toBe("a\nb")
  // The instruction is only white space and counts as empty, so the passage is next, with its line
  // break drawn together into one space.
  const view = { instruction: " \n", selectedText: "a\n b", label: "c" }
  expect(getAnnotationPillLabel(view)).toBe("a b")
  expect(getAnnotationPillLabel({ ...view, selectedText: "" })).toBe("c")
})

it("tells where a comment was made, without its text", () => {
  const place = document.createElement("article")
  place.innerHTML = "<div data-review-comment-boundary=canvas data-canvas-type=slides>"
  place.dataset["messageId"] = "m"
  place.dataset["messageVersion"] = "2"
  // The version is read from the attribute "2" as a number, and of the text "12345" only its
  // length of 5 is told.
  expect(getReviewCommentTracking(place.firstElementChild!, "12345")).toEqual({
    surface: "canvas",
    canvasType: "slides",
    messageId: "m",
    messageVersion: 2,
    selectionChars: 5
  })
})
