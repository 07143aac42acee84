/*
 * Checks in a real browser that a sheet on either side grows when its edge is pulled towards the
 * page, and that arrow keys on the same edge follow its direction.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoSheet, SivoSheetContent, SivoSheetTitle } from "./SivoSheet.tsx"

it.each([
  { side: "right" as const, wider: "{ArrowLeft}", narrower: "{ArrowRight}", outwards: -40 },
  { side: "left" as const, wider: "{ArrowRight}", narrower: "{ArrowLeft}", outwards: 40 }
])("widens a sheet on the $side towards the page", async ({ side, wider, narrower, outwards }) => {
  await page.viewport(1000, 700)
  await mount(
    <SivoSheet open>
      <SivoSheetContent side={side} resizable={{ keyboardStep: 16 }}>
        <SivoSheetTitle>Notes</SivoSheetTitle>
      </SivoSheetContent>
    </SivoSheet>
  )
  const sheet = page.getByRole("dialog").element() as HTMLElement
  // The edge moves along while the sheet slides in, so the drag waits until it stands still.
  await Promise.all(sheet.getAnimations().map((sliding) => sliding.finished))
  const edge = page.getByRole("separator")
  let width = sheet.offsetWidth
  const growth = () => sheet.offsetWidth - width

  await userEvent.dragAndDrop(edge, edge, {
    force: true,
    sourcePosition: { x: 4, y: 100 },
    targetPosition: { x: 4 + outwards, y: 100 }
  })
  await expect.poll(growth).toBe(40)
  await expect.element(edge).toHaveFocus()

  width = sheet.offsetWidth
  // The keys reach the edge because the drag left the focus on it. Two steps wider and one
  // narrower make 16 + 16 - 16 = 16.
  await userEvent.keyboard(wider + wider + narrower)
  await expect.poll(growth).toBe(16)
})
