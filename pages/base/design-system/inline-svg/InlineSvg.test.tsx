/*
 * Renders a drawing in a browser and decodes the PNG that it leaves in its attribute.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { COPY_SOURCE_ATTRIBUTE, InlineSvg } from "./InlineSvg.tsx"

const copySource = () => page.getByRole("img").element().getAttribute(COPY_SOURCE_ATTRIBUTE) ?? ""

it("has a PNG of its own size ready to be copied", async () => {
  // The viewBox is ten times smaller than the props, so the result shows that the props set the
  // size.
  const svg = '<svg viewBox="0 0 4 2"><rect width="4" height="2" fill="red"/></svg>'
  await mount(<InlineSvg svg={svg} alt="A flag" width={40} height={20} />)
  // The attribute comes only once the drawing has loaded.
  await expect.poll(copySource).toMatch(/^data:image\/png/)
  const copy = await createImageBitmap(await (await fetch(copySource())).blob())
  expect([copy.width, copy.height]).toEqual([40, 20])
})
