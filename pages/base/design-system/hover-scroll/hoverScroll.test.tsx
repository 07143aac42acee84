/*
 * Hovers a label too long for its 120 pixels and checks, in both directions of text, that its end
 * comes into view while the label keeps its width.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { HoverScrollLabel } from "./HoverScrollLabel.tsx"

const label = "Cheese of the week for the stalls at the harbour"

it.each(["ltr", "rtl"])("brings the end of a label into view (%s)", async (dir) => {
  await mount(
    <div dir={dir} style={{ width: 120, fontSize: 16 }}>
      <HoverScrollLabel label={label} />
    </div>
  )
  const text = page.getByText(label)
  const box = document.querySelector<HTMLElement>("[data-label]")!
  const widthAtRest = box.offsetWidth
  expect(widthAtRest).toBeLessThanOrEqual(120)
  await userEvent.hover(box)
  // As when a font arrives late: the text gets another width on its way.
  box.parentElement!.style.fontFamily = "serif"
  // Ahead to the end of it.
  for (const animation of text.element().getAnimations()) animation.finish()
  // How far the text still reaches past the right edge of the box. The expected 4 is the
  // `endOffsetPx` that `HoverScrollLabel` passes on.
  const hiddenAtEnd = () =>
    text.element().getBoundingClientRect().right - box.getBoundingClientRect().right
  await expect.poll(hiddenAtEnd).toBeCloseTo(4, 0)
  expect(box.offsetWidth).toBe(widthAtRest)
})
