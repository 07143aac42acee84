/*
 * Checks how phrases are read as text and counted in units, and then how the mounted component
 * behaves. The mounted cases need a browser that lays out and animates, since they wait for an
 * animation to end and compare measured positions.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { countUnits, extractPlainText } from "./crossfadeText.ts"
import { SivoPerWordCrossfade } from "./SivoPerWordCrossfade.tsx"
import { SivoPerWordCrossfadeGroup } from "./SivoPerWordCrossfadeGroup.tsx"

/**
 * Two units, the word "Good" and the whole `<i>`. The text is null because a group is neither a
 * fragment nor a span.
 */
const group = (
  <SivoPerWordCrossfadeGroup>
    <b>
      Good <i>day</i>
    </b>
  </SivoPerWordCrossfadeGroup>
)

it.each([
  { what: "nothing", node: [null, true], text: "", units: 0 },
  { what: "a list", node: ["a", 1, false], text: "a1", units: 2 },
  { what: "spaces around words", node: "  good \n day ", text: "  good \n day ", units: 2 },
  { what: "a span", node: <span>Good day</span>, text: "Good day", units: 1 },
  {
    what: "a word and an icon",
    node: (
      <>
        Good
        <svg />
      </>
    ),
    text: null,
    units: 2
  },
  { what: "a group", node: group, text: null, units: 2 }
])("reads $what", ({ node, text, units }) => {
  expect([extractPlainText(node), countUnits(node)]).toEqual([text, units])
})

function Greeting() {
  // The phrase serves as its own key, so one click changes both together.
  const [phrase, setPhrase] = useState("Good morning")
  return (
    <button onClick={() => setPhrase("Good evening, Marit")}>
      <SivoPerWordCrossfade phraseKey={phrase}>{phrase}</SivoPerWordCrossfade>
    </button>
  )
}

it("changes to a new phrase, and lets the old one go when its last word has left", async () => {
  await mount(<Greeting />)
  await userEvent.click(page.getByRole("button", { name: "Good morning" }))
  await expect.element(page.getByRole("button", { name: "Good evening, Marit" })).toBeVisible()
  // The button already has its new name while the old phrase is still in the document, because the
  // leaving one is hidden from assistive technology. This has to be read before the poll below,
  // which waits until it is gone.
  expect(document.querySelector("[data-phase=exiting]")?.textContent).toBe("Good morning")
  await expect.poll(() => document.querySelector("[data-phase=exiting]")).toBeNull()
})

it.each([
  { phrase: "كيف حالك يا Nora؟", name: "Nora", mark: "؟", dir: "rtl" },
  { phrase: "Still up, نورا?", name: "نورا", mark: "?", dir: "ltr" }
])("ends “$phrase” with its mark", async ({ phrase, name, mark, dir }) => {
  await mount(<SivoPerWordCrossfade phraseKey={phrase}>{phrase}</SivoPerWordCrossfade>)
  // The name and its mark share the last unit, with the name in a `<bdi>` and the mark as a text
  // node after it.
  const unit = [...document.querySelectorAll(".sivo-per-word-crossfade-unit")].at(-1)!
  expect(unit.textContent).toBe(name + mark)
  const range = document.createRange()
  // A text node has no box to ask for, so a range around it is measured.
  range.selectNodeContents(unit.lastChild!)
  const isMarkLeft =
    range.getBoundingClientRect().x < unit.firstElementChild!.getBoundingClientRect().x
  // In a right-to-left phrase the closing mark stands to the left of the name, even when the name
  // itself runs left to right.
  expect(isMarkLeft).toBe(dir === "rtl")
})
