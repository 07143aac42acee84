/*
 * Tests on small hand-written SVGs which nodes carry an element's colour, and that tried colours
 * can be taken back. The helpers put a background before the given content and turn each found
 * node into its id and attribute.
 */
import { expect, it } from "vitest"
import { coverBackground } from "./coverBackground.ts"
import { overrideAttribute } from "./overrideAttribute.ts"
import { paintedNodes } from "./paintedNodes.ts"

function draw(content: string): Element {
  const host = document.createElement("div")
  host.innerHTML = `<svg><g data-background=""><rect/></g>${content}</svg>`
  return host
}

const idsOf = (element: Element, target: "text" | "fill" | "outline") =>
  paintedNodes(element, target).map(({ node, attribute }) => `${node.id} ${attribute}`)

it("finds what carries a colour, and nothing of what lies inside a group", () => {
  const drawn = draw(
    `<g data-element="1"><g data-element="2"><path data-geometry="" id="inner"/></g><defs/><rect id="own"/><text id="text"><tspan id="word"/></text><line id="under"/></g>`
  )
  const [group, inner] = ["1", "2"].map((id) => drawn.querySelector(`[data-element="${id}"]`)!)
  expect(idsOf(inner!, "fill")).toEqual(["inner fill"])
  expect(idsOf(inner!, "outline")).toEqual(["inner stroke"])
  expect(idsOf(group!, "text")).toEqual(["text fill", "word fill", "under stroke"])
  // The path belongs to element 2, so the search falls through to the first child that is no text,
  // defs or line. That is the nested g, whose missing id leaves just the space.
  expect(idsOf(group!, "fill")).toEqual([" fill"])
})

it("takes a tried colour back, but nothing that is newer", () => {
  const drawn = draw(`<path fill="red"/><path/>`)
  const [red, bare] = [...drawn.querySelectorAll("path")]
  const undo = [
    ...overrideAttribute(red, "fill", () => "blue"),
    ...overrideAttribute(bare, "fill", () => "blue")
  ]
  expect(red!.getAttribute("fill")).toBe("blue")
  // The second path had no fill, so going back removes the attribute.
  for (const back of undo) back()
  expect([red, bare].map((path) => path!.getAttribute("fill"))).toEqual(["red", null])
  const [late] = overrideAttribute(red, "fill", () => "blue")
  red!.setAttribute("fill", "green")
  late!()
  expect(red!.getAttribute("fill")).toBe("green")
  const remove = coverBackground(drawn, { hex: "00FF00", alpha: 1 })
  // The rect inside the background is its child, not its sibling, so this finds the cover alone.
  expect(drawn.querySelector("[data-background] + rect")?.getAttribute("fill")).toBe("#00FF00")
  remove!()
  expect(drawn.querySelector("[data-background] + rect")).toBeNull()
})
