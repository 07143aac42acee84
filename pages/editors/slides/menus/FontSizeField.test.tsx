/*
 * Checks that a typed size is reported once on Enter, and not at all when Escape or another choice
 * from the list replaces it. Each case also waits until the focus has reached the slide.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { FontSizeField } from "./FontSizeField.tsx"

it.each([
  { when: "they press Enter", leave: () => userEvent.keyboard("{Enter}"), chosen: [[4]] },
  { when: "they press Escape", leave: () => userEvent.keyboard("{Escape}"), chosen: [] },
  {
    when: "they choose another one from the list",
    leave: () => page.getByRole("option", { name: "40" }).click(),
    chosen: [[40]]
  }
])("hears once, or not at all, of a size that somebody types, when $when", async (row) => {
  const onChange = vi.fn<(fontSize: number) => void>()
  await mount(
    <>
      <FontSizeField fontSize={18} onChange={onChange} />
      <div data-slide-stage="">
        <div role="application" tabIndex={0} />
      </div>
    </>
  )
  const field = page.getByRole("combobox")
  await field.click()
  await field.fill("4")
  await row.leave()
  await expect.element(page.getByRole("application")).toHaveFocus()
  // Compares all calls, so a second 4 from the blur, or a 4 before the 40, would fail.
  expect(onChange.mock.calls).toEqual(row.chosen)
})
