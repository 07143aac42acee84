/*
 * Checks with a real toaster that failed recordings gather behind one toast and are retried in
 * order.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { offerRetry } from "./offerRetry.ts"

it("tries again with all that nobody has written down yet, the oldest first", async () => {
  await mount(<SivoInternalToaster />)
  const written: string[] = []
  const fail = (words: string) =>
    offerRetry("Not written down", "Try again", async () => void written.push(words))
  const tryAgain = page.getByRole("button", { name: "Try again" })

  // Closing the toast forgets its retries, so "Dropped" must not turn up in the result below.
  fail("Dropped")
  await userEvent.click(page.getByRole("button", { name: "Close" }))
  await expect.element(tryAgain).not.toBeInTheDocument()
  fail("One")
  fail("Two")
  // Both failures share one toast id, so there is a single button, and one click runs both
  // retries.
  await userEvent.click(tryAgain)
  await expect.poll(() => written).toEqual(["One", "Two"])
  await expect.element(tryAgain).not.toBeInTheDocument()
})
