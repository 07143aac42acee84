/*
 * Uses the picker in a browser as a person would: search by name and choose with Enter, then open
 * the organization's tab and click its image.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { prepareCustomCategories } from "./customEmojiCategories.ts"
import { SivoEmojiPicker } from "./SivoEmojiPicker.tsx"

it("finds an emoji by its name, and those of the organization in their own tab", async () => {
  const onEmojiSelect = vi.fn()
  const custom = prepareCustomCategories([
    { id: "dairy", label: "Dairy", emojis: [{ shortcode: "ost", imageUrl: "data:image/png," }] }
  ])
  await mount(<SivoEmojiPicker preparedCustom={custom} onEmojiSelect={onEmojiSelect} />)
  const search = page.getByRole("searchbox")
  // The emojis come asynchronously, so the search waits for a first cell.
  await expect.element(page.getByRole("gridcell").first()).toBeVisible()
  await userEvent.fill(search, "cheese wedge")
  await expect.element(page.getByRole("gridcell").first()).toHaveTextContent("🧀")
  await userEvent.keyboard("{Enter}")
  expect(onEmojiSelect).toHaveBeenLastCalledWith({ emoji: "🧀", label: "Cheese wedge" })
  await userEvent.click(page.getByRole("button", { name: "Dairy" }))
  // Without a label the shortcode names the image. The click rises from the image to the cell's
  // button, which selects the emoji.
  await userEvent.click(page.getByRole("img", { name: "ost" }))
  expect(onEmojiSelect).toHaveBeenLastCalledWith({ emoji: ":ost:", label: "ost" })
})
