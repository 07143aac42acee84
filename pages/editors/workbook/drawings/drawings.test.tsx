/*
 * Renders the drawings of a sheet in a real browser and checks what can be seen and clicked. The
 * helper mounts them, then hands the registry a fixed rectangle in place of a grid, and so the
 * tests can compare exact positions. One test covers cutting, turning and letting go of pictures,
 * the other the links in a text box.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import type { SpreadsheetImage, SpreadsheetTextBox } from "#engines/spreadsheet/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { createSpreadsheetOverlayLayoutRegistry } from "../overlays/layoutRegistry.ts"
import { SheetDrawings } from "./SheetDrawings.tsx"

const anchor = { startRow: 0, startColumn: 0, endRow: 1, endColumn: 1 }

/**
 * All pictures made here share one part path unless a test changes it, and so they share one
 * address as well.
 */
const anImage = (changes: Partial<SpreadsheetImage>): SpreadsheetImage => ({
  id: "picture",
  sheetName: "Sales",
  anchor,
  zIndex: 0,
  contentType: "image/svg+xml",
  imageBytes: new TextEncoder().encode('<svg xmlns="http://www.w3.org/2000/svg"/>'),
  imagePartPath: "xl/media/image1.svg",
  rotation: 0,
  flipHorizontal: false,
  flipVertical: false,
  ...changes
})

/**
 * The text is turned by 90 degrees, so the test of links also shows that turned text can be
 * clicked.
 */
const aTextBox = (changes: Partial<SpreadsheetTextBox>): SpreadsheetTextBox => ({
  id: "box",
  sheetName: "Sales",
  anchor,
  zIndex: 1,
  style: {
    centersTextBlock: false,
    clipsTextHorizontally: false,
    clipsTextVertically: false,
    padding: { top: 5, right: 10, bottom: 5, left: 10 },
    rotationDegrees: 0,
    textRotationDegrees: 90,
    verticalAlignment: "top",
    writingMode: "horizontal-tb",
    wrap: true
  },
  paragraphs: [],
  ...changes
})

const frame = { left: 40, top: 30, width: 200, height: 100 }

/** Draws them in one place, twice as large as they are. */
async function draw(images: readonly SpreadsheetImage[], textBoxes: readonly SpreadsheetTextBox[]) {
  // No grid is there, so the registry lays out nothing until refreshLayout is called below.
  const registry = createSpreadsheetOverlayLayoutRegistry()
  const onOpenLink = vi.fn<(url: URL) => void>()
  const rect = { ...frame, scaleX: 2, scaleY: 2 }
  const leave = await mount(
    <SheetDrawings
      images={images}
      textBoxes={textBoxes}
      sheetName="Sales"
      layout={{ registry, onShow() {} }}
      onOpenLink={onOpenLink}
    />
  )
  // Comes after mounting, because the overlays start hidden and are measured here. Each range gets
  // the same rectangle, whatever its anchor.
  registry.refreshLayout(() => ({ ...rect, clipRect: frame, unclippedRect: rect }))
  return { leave, onOpenLink }
}

it("shows the pictures of a sheet, cut and turned, and lets go of them", async () => {
  const images = [
    anImage({ alt: "The logo", crop: { top: 0, right: 0.25, bottom: 0, left: 0.25 } }),
    anImage({ id: "turned", rotation: 90 }),
    anImage({ id: "elsewhere", sheetName: "Other" })
  ]
  const { leave } = await draw(images, [])
  const logo = page.getByRole("img", { name: "The logo" }).element() as HTMLImageElement
  // This picture has no alt text and is found by the translated fallback.
  const turned = page.getByRole("img", { name: "Spreadsheet image" }).element() as HTMLImageElement
  expect(turned.src).toBe(logo.src)
  // A quarter is cut from the left and from the right, so half of the image fills the frame of
  // 200. The whole image is then 200 / 0.5 = 400 wide and begins 0.25 / 0.5 * 200 = 100 before the
  // frame, at 40 - 100 = -60.
  expect(logo.getBoundingClientRect()).toMatchObject({
    left: -60,
    top: 30,
    width: 400,
    height: 100
  })
  // After a quarter turn the picture still fills the same rectangle, so its sides must have been
  // swapped before turning.
  expect(turned.getBoundingClientRect()).toMatchObject(frame)
  // The third picture belongs to another sheet.
  expect(page.getByRole("img").elements()).toHaveLength(2)
  leave()
  // Unmounting revokes the address, and fetching a revoked one fails with a TypeError.
  await expect(fetch(logo.src)).rejects.toThrow(TypeError)
})

it("opens what a text box leads to when the app says so, and only what is on the web", async () => {
  const lines = { alignment: "start", direction: "ltr" } as const
  const indent = { firstLinePixels: 0, marginPixels: 0 }
  const runs = [
    { style: { bold: true }, text: "Our page", link: "https://example.com/a" },
    { style: {}, text: "Your files", link: "file:///etc/passwd" }
  ]
  const { onOpenLink } = await draw(
    [],
    [aTextBox({ paragraphs: [{ ...lines, indent, bullet: "1.", runs }] })]
  )
  await page.getByRole("link", { name: "Our page" }).click()
  expect(onOpenLink.mock.calls.map(([url]) => url.href)).toEqual(["https://example.com/a"])
  // The run with the file address is no link, but its text is still shown, as the next line
  // checks.
  expect(page.getByRole("link").elements()).toHaveLength(1)
  await expect.element(page.getByText("Your files")).toBeVisible()
})
