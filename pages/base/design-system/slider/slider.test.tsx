/*
 * Checks in a real browser that a press shows the value without a focus ring, that a key adds the
 * ring, and that losing focus hides the value.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoSlider } from "./SivoSlider.tsx"

/**
 * Keeps the value in state: without that, the arrow key would change nothing.
 */
function Temperature() {
  const [value, setValue] = useState([8])
  return (
    <div style={{ width: 200 }}>
      <SivoSlider
        aria-label="Cold room"
        value={value}
        onValueChange={setValue}
        max={20}
        showsValue
        formatValue={(degrees) => `${degrees} °C`}
      />
    </div>
  )
}

it("says its value while somebody moves it, and shows its focus only to the keyboard", async () => {
  await mount(<Temperature />)
  const thumb = page.getByRole("slider", { name: "Cold room" })
  // `force` skips the checks that the thumb can be clicked before the click is sent.
  await userEvent.click(thumb, { force: true })
  await expect.element(thumb).toHaveAttribute("data-value-visible")
  await expect.element(thumb).not.toHaveAttribute("data-focus-ring")
  await userEvent.keyboard("{ArrowRight}")
  await expect.element(thumb).toHaveAttribute("data-focus-ring")
  // One step up from 8, passed through `formatValue`.
  await expect.element(thumb).toHaveAttribute("aria-valuetext", "9 °C")
  thumb.element().blur()
  await expect.element(thumb).not.toHaveAttribute("data-value-visible")
})
