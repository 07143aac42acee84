/*
 * Checks that paragraph animations still fit after paragraphs are replaced by more or fewer. A
 * deck is written with a click sequence over three paragraphs, one `replaceParagraphs` command
 * runs on it, and the builds of the edited model are compared with the expected clicks.
 */
import { expect, it } from "vitest"
import { textBox } from "../fixtures/deckElements.ts"
import { writeDeck } from "../fixtures/writeDeck.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import { runCommands } from "./commands/runCommand.ts"

const node = (content: string) =>
  `<p:par><p:cTn id="7"><p:childTnLst>${content}</p:childTnLst></p:cTn></p:par>`

/** A text whose paragraphs come with one click after the other, as "0" or "1-2". */
const animated = (...clicks: readonly string[]) => {
  // "1-2" gives start 1 and end 2. A single "0" is both start and end.
  const targets = clicks.map((paragraphs) => {
    const [start, end = start] = paragraphs.split("-")
    return `<p:spTgt spid="2"><p:txEl><p:pRg st="${start}" end="${end}"/></p:txEl></p:spTgt>`
  })
  // Three time nodes inside one another make up one click, with the effect in the innermost.
  const groups = targets.map((target) =>
    node(
      node(node(`<p:set><p:cBhvr><p:cTn dur="1"/><p:tgtEl>${target}</p:tgtEl></p:cBhvr></p:set>`))
    )
  )
  const main = `<p:seq><p:cTn id="2" nodeType="mainSeq"><p:childTnLst>${groups.join("")}</p:childTnLst></p:cTn></p:seq>`
  return `<p:timing><p:tnLst>${node(main)}</p:tnLst></p:timing>`
}

// `count` paragraphs from `at` on become `to` new ones. New paragraphs join the click of those
// they replace or get clicks of their own, and later ones shift. With "0-1" and "2", turning
// paragraph 0 into two gives "0-2" and "3". With "0" and "1-2", joining the first two leaves "1"
// of the second click.
it.each([
  { what: "one more in the middle", at: 1, count: 1, to: 2, clicks: ["0", "1", "2", "3"] },
  { what: "two more at the end", at: 2, count: 1, to: 3, clicks: ["0", "1", "2", "3", "4"] },
  { what: "the first two joined", at: 0, count: 2, to: 1, clicks: ["0", "1"] },
  { what: "all joined", at: 0, count: 3, to: 1, clicks: ["0"] },
  {
    what: "one more among some that come together",
    from: ["0-1", "2"],
    at: 0,
    count: 1,
    to: 2,
    clicks: ["0-2", "3"]
  },
  {
    what: "those that came together gone but one",
    from: ["0", "1-2"],
    at: 0,
    count: 2,
    to: 1,
    clicks: ["0", "1"]
  }
])(
  "keeps a text coming line by line: $what",
  ({ from = ["0", "1", "2"], at, count, to, clicks }) => {
    // The id must be the 2 that `animated` names as its target, or the clicks belong to no shape.
    const file = writeDeck({
      slides: [{ shapes: [textBox("One\nTwo\nThree", { id: 2 })], more: animated(...from) }]
    })
    const deck = readPptx(file, { isEditable: true })
    const [shape] = deck.slides[0]!.shapes
    const handle = (shape?.kind === "shape" && shape.textBody?.paragraphs[at]?.handle) || undefined
    const paragraphs = Array.from({ length: to }, (_, place) => [
      { from: { paragraph: 0, run: 0 }, text: `New ${place}` }
    ])
    const edited = runCommands(deck, [
      { kind: "replaceParagraphs", handle: handle!, count, paragraphs }
    ])
    const builds = edited.slides[0]!.builds!.map(({ step, target }) => {
      // A build that is not for paragraphs shows up as "-1", which matches no expected click.
      const { start, end } = target.kind === "paragraphs" ? target : { start: -1, end: -1 }
      return { step, paragraphs: start === end ? `${start}` : `${start}-${end}` }
    })
    expect(builds).toEqual(clicks.map((paragraphs, place) => ({ step: place + 1, paragraphs })))
  }
)
