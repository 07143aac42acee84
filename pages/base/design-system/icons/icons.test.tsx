/*
 * Renders icons into a real document and checks their size, colour, bounds, fill and mirroring as
 * the browser computes them. The tests share one container and one React root: draw replaces what
 * the root shows and returns an element of it, and the hook after each test empties it. An element
 * therefore has to be measured before the next call of draw.
 */
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { afterEach, expect, it } from "vitest"
import * as door from "../index.ts"
import { IconMagnifier } from "./actions.tsx"
import { allIcons } from "./allIcons.ts"
import { IconArrowLeft, IconChevronDownSm } from "./arrows.ts"
import { IconMsg } from "./conversation.ts"
import { IconFolder, IconFolderPlus } from "./files.tsx"
import { IconMediaPause } from "./IconMediaPause.tsx"
import { IconClock } from "./objects.tsx"

/**
 * The container has to be in the document, since getBoundingClientRect and getBBox measure
 * elements that are laid out.
 */
const container = document.body.appendChild(document.createElement("div"))
const root = createRoot(container)
afterEach(() => flushSync(() => root.render(null)))

/** The first drawn icon, or the shape of it that the selector names. */
function draw(icon: React.ReactNode, shape = "svg") {
  // On its own, root.render only schedules the work; flushSync has it done before querySelector
  // looks for the shape.
  flushSync(() => root.render(icon))
  return container.querySelector<SVGSVGElement>(shape)!
}

it("is 24 pixels square in the colour of its text, unless the caller says otherwise", () => {
  const icon = draw(<IconClock style={{ color: "rgb(1, 2, 3)" }} />)
  expect(icon.getBoundingClientRect()).toMatchObject({ width: 24, height: 24 })
  expect([...icon.children].map((shape) => getComputedStyle(shape).stroke)).toEqual([
    "rgb(1, 2, 3)",
    "rgb(1, 2, 3)"
  ])
  expect(draw(<IconClock size={16} />).getBoundingClientRect()).toMatchObject({
    width: 16,
    height: 16
  })
})

it("has every icon in the door", () => {
  expect(allIcons.filter(([name]) => !(name in door)).map(([name]) => name)).toEqual([])
})

it("keeps every drawing within the frame", () => {
  // getBBox leaves out the stroke, so a path may run from 1 to 23 for its line to end at 0 and 24.
  // A box with neither width nor height counts as outside too, so an empty drawing fails.
  const outside = allIcons.filter(([, Icon]) => {
    const { x, y, width, height } = draw(<Icon />).getBBox()
    const isEmpty = width + height === 0
    // Half of a line's width lies outside its path.
    return isEmpty || x < 1 || y < 1 || x + width > 23 || y + height > 23
  })
  expect(outside.map(([name]) => name)).toEqual([])
})

const ink = "rgb(1, 2, 3)"
const accent = "rgb(4, 5, 6)"

it.each([
  { shape: "a closed accent line", Icon: IconFolder, fill: accent },
  { shape: "an accent circle", Icon: IconMagnifier, fill: accent },
  { shape: "the outline of an icon without accent layer", Icon: IconMsg, fill: accent },
  { shape: "an open accent line", Icon: IconFolderPlus, fill: "none" },
  { shape: "a chevron", Icon: IconChevronDownSm, fill: "none" },
  { shape: "a solid accent shape", Icon: IconMediaPause, fill: ink }
])("gives $shape the fill $fill in a chosen item", ({ Icon, fill }) => {
  const style = { color: ink, "--icon-accent": accent } as React.CSSProperties
  const shape = draw(
    <Icon className="icon-accent" style={style} />,
    "svg > [data-color], svg > :only-child"
  )
  expect(getComputedStyle(shape).fill).toBe(fill)
})

it.each([
  { what: "an arrow in Arabic text", Icon: IconArrowLeft, dir: "rtl", isMirrored: true },
  { what: "an arrow in English text", Icon: IconArrowLeft, dir: "ltr", isMirrored: false },
  { what: "an object in Arabic text", Icon: IconClock, dir: "rtl", isMirrored: false }
])("mirrors $what: $isMirrored", ({ Icon, dir, isMirrored }) => {
  // The outer element is right-to-left in each case, so the English one shows that the nearest dir
  // decides and not one further up.
  const icon = draw(
    <div dir="rtl">
      <p dir={dir}>
        <Icon />
      </p>
    </div>
  )
  expect(getComputedStyle(icon).transform).toBe(isMirrored ? "matrix(-1, 0, 0, 1, 0, 0)" : "none")
})
