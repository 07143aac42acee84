import type { Locator } from "playwright"
import { expect } from "vitest"

/** A card takes no press that was meant for what stood there before, so one may have to be repeated. */
export async function press(
  button: Locator,
  isTaken: () => Promise<boolean> = () => button.isHidden()
): Promise<void> {
  await button.waitFor()
  await expect
    .poll(
      async () => {
        if (!(await isTaken())) await button.click({ timeout: 1000 }).catch(() => {})
        return isTaken()
      },
      { timeout: 10_000 }
    )
    .toBe(true)
}
