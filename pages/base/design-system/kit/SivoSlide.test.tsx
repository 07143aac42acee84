/*
 * Opens and closes a sidebar in a small window and compares where its parts are seen. The
 * animations are stopped at chosen times, so the result does not hang on the speed of the machine.
 * The second click comes while the first slide is held halfway.
 */
import { useRef, useState } from "react"
import { flushSync } from "react-dom"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoSlide } from "./SivoSlide.tsx"

/** A sidebar that opens beside a page with a column in its middle and a dock at its end. */
function Window() {
  const root = useRef<HTMLDivElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  // Opening moves the sidebar by 100 pixels and the centred column by 50, half of the width that
  // the page loses. The dock keeps its place.
  return (
    <div ref={root} style={{ display: "flex", width: 400, height: 200, overflow: "clip" }}>
      <SivoSlide root={root} on={isOpen} />
      <div style={{ position: "relative", width: isOpen ? 100 : 0 }}>
        <div style={{ position: "absolute", insetInlineEnd: 0, width: 100 }}>Sidebar</div>
      </div>
      <div style={{ flex: 1, overflowY: "auto" }}>
        <button
          style={{ display: "block", width: 80, height: 400, marginInline: "auto" }}
          onClick={() => setIsOpen(!isOpen)}
        >
          Column
        </button>
      </div>
      <div style={{ width: 60 }}>Dock</div>
    </div>
  )
}

/** Where the parts are seen `time` milliseconds after the slide began. */
function placesAt(time: number): readonly number[] {
  // Pausing first holds each slide at the given time while the parts are measured.
  for (const slide of document.getAnimations()) {
    slide.pause()
    slide.currentTime = time
  }
  // These boxes include the transforms, so they tell where a part is seen and not where it was
  // laid out.
  return ["Sidebar", "Column", "Dock"].map((name) =>
    Math.round(page.getByText(name, { exact: true }).element().getBoundingClientRect().left)
  )
}

it("moves every part on from where it was seen, also when it turns back", async () => {
  await mount(<Window />)
  const column = page.getByText("Column").element() as HTMLElement
  const closed = placesAt(0)
  // `flushSync` has the page updated and the slides started before the next line measures.
  flushSync(() => column.click())
  // The layout is already that of the open sidebar; the first frame of the slide offsets it.
  expect(placesAt(0)).toEqual(closed)
  const onTheWay = placesAt(60)
  expect(onTheWay).not.toEqual(closed)
  flushSync(() => column.click())
  // The new slide begins where the held one stood at 60 milliseconds, not at its end.
  expect(placesAt(0)).toEqual(onTheWay)
})
